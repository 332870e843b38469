/*
 * Delays an action by starting one of two iterators on a component. The public helpers choose the
 * host and pass through InvokeActionWithDelay, which picks the iterator for frames or for seconds.
 * An absent action is allowed: the wait still takes place and nothing follows it.
 */
using System.Collections;
using Engine;
using Velmora.Bits;

namespace common.utils;

/// <summary>Runs an action some frames or seconds later, as a routine of the component that wants it.</summary>
public static class InvokingUtils
{
    /// <summary>Without a living <paramref name="host"/> the action belongs to the whole run.</summary>
    public static Routine InvokeInSeconds(float seconds, Action? action, bool realTime = true, Component? host = null) =>
        InvokeActionWithDelay(false, seconds, action, HostOrRun(host), realTime);

    /// <summary>
    /// Returns no routine, so a caller who may need to stop the action has to use
    /// InvokeActionWithDelay.
    /// </summary>
    public static void InvokeNextFrame(Action? action, Component? host = null) => InvokeActionWithDelay(true, 1, action, HostOrRun(host));

    /// <summary>
    /// The host is used as given, without the fallback of the other two. For frames, the amount
    /// loses its fraction (2.9 waits 2 frames) and realTime has no effect.
    /// </summary>
    public static Routine InvokeActionWithDelay(bool inFrames, float amount, Action? action, Component host, bool realTime = true) =>
        host.Run(inFrames ? InvokeActionWithFrameDelay((int)amount, action) : InvokeActionWithTimeDelay(amount, action, realTime));

    /// <summary>
    /// Decided once, when the action is scheduled.
    /// </summary>
    private static Component HostOrRun(Component? host) =>
        host.IsAlive() ? host : MainThreadDispatcher.Instance;

    private static IEnumerator InvokeActionWithFrameDelay(int numOfFrames, Action? action)
    {
        // As this is an iterator, the check runs when the routine first advances, not when the
        // iterator is created.
        if (numOfFrames < 0)
            throw new ArgumentOutOfRangeException(null, "tried to invoke action with negative frame delay");
        // Yields once per frame; with 0 the action runs in the routine's first step.
        for (var frame = 0; frame < numOfFrames; frame++)
            yield return null;
        action?.Invoke();
    }

    private static IEnumerator InvokeActionWithTimeDelay(float timeDelay, Action? action, bool realTime)
    {
        if (timeDelay < 0)
            throw new ArgumentOutOfRangeException(null, "tried to invoke action with negative time delay");
        // A delay of 0 skips the wait altogether, so the action doesn't lose a step to it.
        if (timeDelay > 0)
            yield return Wait.Seconds(timeDelay, realTime ? Clock.Real : Clock.Game);
        action?.Invoke();
    }
}
