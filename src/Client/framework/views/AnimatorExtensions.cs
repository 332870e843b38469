using System.Collections;
using Engine;

namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>Routines that start a clip of an animator and wait for it. An animator has one layer, the layer 0, and its states are its clips.</summary>
public static class AnimatorExtensions
{
    public const int MAX_FRAME_WAIT_TO_PLAY_ANIMATION = 15;

    public static IEnumerator PlaySingleState(this Animator animator, string animationState, int stateLayer = 0) => animator.PlayStates(animationState, 1, stateLayer);

    /// <summary>Starts a state and waits until that many states in a row have played. A state that loops counts once for each loop.</summary>
    public static IEnumerator PlayStates(this Animator animator, string animationState, int numberOfStatesToWait, int stateLayer = 0)
    {
        var hasStarted = false;
        yield return animator.TryPlayAnimation(animationState, stateLayer, () => hasStarted = true);
        for (var played = 0; hasStarted && played < numberOfStatesToWait; played++)
        {
            var state = animator.State;
            yield return WaitForAnimation(animator.GetCurrentStateRemainingAnimationTime(stateLayer));
            // A cancelled clip stays where it is, and would be waited for for ever.
            while (animator.State == state && animator.Progress < 1 && animator.Current is { IsRunning: true } current)
                yield return WaitForAnimation(current.IsBlending ? (float)current.Blend : 0);
        }
    }

    /// <summary>Starts a state and waits until the animator is in it. A failure is logged and ends the routine.</summary>
    public static IEnumerator TryPlayAnimation(this Animator animator, string animationState, int stateLayer, Action? startedAnimation)
    {
        var log = animator.Host.Log;
        var where = $"{animationState} on layer {stateLayer} in animator {animator.Node.Name}";
        if (!animator.IsRunning)
        {
            log.Error($"{animator} is inactive cannot start animation");
            yield break;
        }
        if (stateLayer != 0 || animator.Clips.Find(animationState) == null)
        {
            log.Error("could not find a state matching the string " + where);
            yield break;
        }
        animator.Play(animationState);
        startedAnimation?.Invoke();
        for (var frames = 0; frames < MAX_FRAME_WAIT_TO_PLAY_ANIMATION; frames++)
        {
            if (animator.State == animationState)
                yield break;
            yield return null;
        }
        log.Error("time to wait for animation to play timed out with animation " + where);
    }

    /// <summary>Seconds left of the current loop; 0 when no clip plays.</summary>
    public static float GetCurrentStateRemainingAnimationTime(this Animator animator, int layer = 0) =>
        layer == 0 && animator.Current is { IsRunning: true } current ? (float)(current.Clip.Length - current.Time) : 0;

    /// <summary>Waits in game time; 0 waits one frame.</summary>
    public static IEnumerator WaitForAnimation(float animationTimeToWait)
    {
        yield return Wait.Seconds(animationTimeToWait);
    }
}
