using Engine;

namespace common;

/// <summary>Steers the clips of what is shown between two scenes: where the player comes from, and when the next scene is there.</summary>
[Element]
public sealed class transitionAnimationListener : Component
{
    protected override void OnStarted()
    {
        var loader = Singles.Get<BaseAsyncSceneLoader>();
        if (loader.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game)
            Node.Get<Animator>()!.SetSwitch("fromEndGame", true);
        loader.AnimateTransitionOut = AnimateTransitionOut;
        AtEnd(() => loader.AnimateTransitionOut -= AnimateTransitionOut);
    }

    public void AnimateTransitionOut() => Node.Get<Animator>()!.SetTrigger("loadDone");
}
