/*
 * Passes on what animation clips call: sounds go to SoundsController by name, the end to one
 * replaceable callback.
 */
using common;
using Engine;

namespace cardGames.views;

/// <summary>What the clips of a chest call.</summary>
[Element]
public sealed class AnimationTools : Component
{
    public Action? onAnimationComplete { get; set; }

    public void PlayAudioClip(string clip) => SoundsController.Instance.PlayClip(clip);

    public void OnAnimationComplete() => Host.Raise(onAnimationComplete);
}
