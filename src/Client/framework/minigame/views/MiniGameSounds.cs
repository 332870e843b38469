using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.View;

/// <summary>The music of the mini-game, for as long as the screen is there.</summary>
[Element]
public sealed class MiniGameSounds : Component
{
    [Names(ContentKind.Cue)]
    public string _ambient = "MiniGameSounds._ambient";

    private static ISoundsGameAdapter Sounds => MiniGamesController.Instance.SoundsGameAdapter;

    protected override void OnStarted()
    {
        if (MiniGamesController.IsInitialized)
            Sounds.PlayAudioClip(_ambient, loop: true);
    }

    protected override void OnDestroyed()
    {
        if (MiniGamesController.IsInitialized && FrameLoop.isRunning)
            Sounds.StopAudioClip(_ambient);
    }
}

/// <summary>Operations for the clips of the screen's template.</summary>
[Element]
public sealed class AnimationTools : Component
{
    public Action? onAnimationComplete { get; set; }

    public void PlayAudioClip(string clip) => MiniGamesController.Instance.SoundsGameAdapter.PlayAudioClip(clip, loop: false);

    public void OnAnimationComplete() => Host.Raise(onAnimationComplete);
}
