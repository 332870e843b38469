using Engine;

namespace common;

/// <summary>Steers the clips of what is shown between two scenes: where the player comes from, and when the next scene is there.</summary>
[Element]
public sealed class transitionAnimationListener : Component
{
    protected override void OnStarted()
    {
        var ports = PopupPorts.Current;
        if (ports.IsInGameScene)
            Node.Get<Animator>()!.SetSwitch("fromEndGame", true);
        ports.AnimateTransitionOut = AnimateTransitionOut;
        AtEnd(() => ports.AnimateTransitionOut -= AnimateTransitionOut);
    }

    public void AnimateTransitionOut() => Node.Get<Animator>()!.SetTrigger("loadDone");
}
