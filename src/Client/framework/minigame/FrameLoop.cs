/*
 * Passes update events, delayed callbacks, waits and routines on to a component that the engine
 * drives. The events and methods go through the ticker property, which fetches that component on
 * first use and afterwards chooses between it and a dummy. The ticker, the dummy and the quitting
 * flag are kept per host, so a flag set for one host leaves another's loop alone. The first use
 * has to come before quitting starts, because no ticker is fetched after that.
 */
using System.Collections;
using Engine;

namespace Velmora.Bits.Minigame;

/// <summary>Lets objects that are no components run code on the frame loop. While the program quits, every call does nothing.</summary>
public static class FrameLoop
{
    private sealed class State
    {
        public Ticker? Ticker { get; set; }
        /// <summary>
        /// Kept for the host's lifetime, so that a handler added to the dummy is removed from the
        /// same object.
        /// </summary>
        public TickerDummy Dummy { get; } = new();
        public bool IsQuitting { get; set; }
    }

    private static readonly PerHost<State> state = new(() => new());

    /// <summary>
    /// Either source is enough: setting this to false doesn't change the result while the host
    /// itself is ending.
    /// </summary>
    public static bool isQuitting { get => state.Value.IsQuitting || Host.Current.IsEnding; set => state.Value.IsQuitting = value; }

    public static bool isRunning => !isQuitting;

    /// <summary>The ticker, which is made at the first use; a dummy if it is gone or can't be made any more.</summary>
    public static ITicker ticker
    {
        get
        {
            var current = state.Value;
            // Quitting only bars fetching a ticker. One that is already held and alive is still
            // returned below, so handlers can be taken off it.
            if (current.Ticker == null && isRunning)
                current.Ticker = Ticker.instance;
            if (current.Ticker.IsAlive())
                return current.Ticker;
            // Lacking a ticker is normal during quitting, so only a running program logs it, again
            // at each access.
            if (isRunning)
                Host.Current.Log.Error("The frame loop's ticker has been destroyed: a dummy takes its place, and nothing will be called.");
            return current.Dummy;
        }
    }

    public static event Action onUpdate { add => ticker.onUpdate += value; remove => ticker.onUpdate -= value; }

    public static event Action onLateUpdate { add => ticker.onLateUpdate += value; remove => ticker.onLateUpdate -= value; }

    /// <inheritdoc cref="ITicker.AddEnterFrameCallback"/>
    public static void OnEnterFrame(int frames, Action callback) => ticker.AddEnterFrameCallback(frames, callback);

    public static void OnEnterFrame(Action callback) => OnEnterFrame(1, callback);

    /// <inheritdoc cref="ITicker.AddEndOfFrameCallback"/>
    public static void OnEndOfFrame(int frames, Action callback) => ticker.AddEndOfFrameCallback(frames, callback);

    public static void OnEndOfFrame(Action callback) => OnEndOfFrame(1, callback);

    /// <inheritdoc cref="ITicker.AddWaitWhileCallback"/>
    public static void WaitWhile(Func<bool> predicate, Action callback) => ticker.AddWaitWhileCallback(predicate, callback);

    public static Routine? StartRoutine(IEnumerator routine) => ticker.StartRoutine(routine);

    public static Routine? StartRoutine(string methodName) => ticker.StartRoutine(methodName);

    public static Routine? StartRoutine(string methodName, object? value) => ticker.StartRoutine(methodName, value);

    public static void StopRoutine(string methodName) => ticker.StopRoutine(methodName);

    public static void StopRoutine(IEnumerator routine) => ticker.StopRoutine(routine);

    public static void StopRoutine(Routine? routine) => ticker.StopRoutine(routine);
}
