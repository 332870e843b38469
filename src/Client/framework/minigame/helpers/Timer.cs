using Engine;

namespace Velmora.Bits.Minigame.Helpers;

/// <summary>
/// Counts intervals of real time. One pass that spans several intervals, as after a pause, counts them all but calls back once.
/// The static operations take a timer from a pool, so that nobody has to keep one for a short wait.
/// </summary>
public sealed partial class Timer
{
    /// <summary>The shortest interval, and the shortest time between two passes of the manager.</summary>
    public const float MIN_TICK_TIME = .0167f;

    private static readonly PerHost<TimerManager> manager = new(() => new());

    private readonly int _id = Manager.NextId();
    private bool _running;
    private int _remainingCount;

    /// <summary>The timer stands still until it is started.</summary>
    /// <param name="repeatCount">0 means endless.</param>
    public Timer(float interval, int repeatCount, Action? onComplete = null, Action? onRepeat = null)
    {
        (this.onComplete, this.onRepeat) = (onComplete, onRepeat);
        Set(interval, repeatCount);
    }

    /// <summary>An interval has ended and the timer goes on.</summary>
    public Action? onRepeat { get; set; }

    /// <summary>The last interval has ended.</summary>
    public Action? onComplete { get; set; }

    public Action? onStart { get; set; }

    public Action? onStop { get; set; }

    /// <summary>A pass in which no interval has ended.</summary>
    public Action? onTick { get; set; }

    public float interval { get; private set; }

    public int repeatCount { get; private set; }

    /// <summary>Seconds since the current interval began.</summary>
    public float currentDeltaTime { get; set; }

    /// <summary>The intervals still to run, the current one included.</summary>
    public int remainingCount => _remainingCount;

    public int currentCount => repeatCount - remainingCount;

    public bool isLooping => repeatCount < 1;

    public bool IsComplete => remainingCount == 1 && currentDeltaTime >= interval;

    /// <summary>From 0 to 1; of an endless timer the share of the current interval.</summary>
    public float progress => isLooping ? currentDeltaTime / interval : (currentDeltaTime + interval * currentCount) / (interval * repeatCount);

    public bool isRunning
    {
        get => _running;
        private set
        {
            if (_running == value)
                return;
            _running = value;
            if (value)
                Manager.AddTimer(this);
            else
                Manager.RemoveTimer(this);
            Raise(value ? onStart : onStop, value ? nameof(onStart) : nameof(onStop));
        }
    }

    private static TimerManager Manager => manager.Value;

    public Timer Start()
    {
        isRunning = true;
        return this;
    }

    public Timer Stop()
    {
        isRunning = false;
        return this;
    }

    public Timer Reset() => Reset(interval, repeatCount);

    public Timer Reset(float newInterval, int newCount)
    {
        isRunning = false;
        Set(newInterval, newCount);
        return this;
    }

    public Timer Restart() => Reset().Start();

    public Timer Restart(float newInterval, int newCount) => Reset(newInterval, newCount).Start();

    /// <summary>Ends the current interval at once.</summary>
    public void Complete()
    {
        if (interval - currentDeltaTime is > 0 and var left)
            Advance(left);
    }

    /// <summary>Stops the timer and takes away its callbacks.</summary>
    public void Clear()
    {
        isRunning = false;
        onRepeat = onComplete = onStart = onStop = onTick = null;
    }

    public override string ToString() =>
        $"{GetType().FullName} id:{_id} interval:{interval} repeatCount:{repeatCount} running:{_running} currentTime:{currentDeltaTime} currentCount:{currentCount}";

    /// <param name="cancel">Is asked once, when the time is over: true leaves the callback out.</param>
    public static void Delay(float seconds, Action onComplete, Func<bool>? cancel = null)
    {
        var timer = Manager.Spawn().Restart(seconds, 1);
        timer.onComplete = () =>
        {
            Manager.Despawn(timer);
            if (cancel?.Invoke() != true)
                onComplete();
        };
    }

    /// <summary>Calls once less than its count: the last interval only ends the timer.</summary>
    /// <param name="cancel">Is asked before each call; true ends the timer.</param>
    public static void Repeat(float seconds, int count, Action onRepeat, Func<bool>? cancel = null) =>
        Watch(Manager.Spawn().Restart(seconds, count), (timer, callback) => timer.onRepeat = callback, onRepeat, cancel);

    /// <summary>Calls on every pass until the time is over.</summary>
    /// <inheritdoc cref="Repeat" path="/param"/>
    public static void Tick(Action onTick, Func<bool>? cancel = null, float timeout = 0) =>
        Watch(Manager.Spawn().Restart(timeout, 1), (timer, callback) => timer.onTick = callback, onTick, cancel);

    /// <summary>Ends a timer that the caller has made.</summary>
    /// <returns>False if there was none.</returns>
    public static bool Dispose(ref Timer? timer)
    {
        if (timer == null)
            return false;
        timer.Clear();
        timer = null;
        return true;
    }

    private static void Watch(Timer timer, Action<Timer, Action> listen, Action callback, Func<bool>? cancel)
    {
        listen(timer, () =>
        {
            if (cancel?.Invoke() == true)
                Manager.Despawn(timer);
            else
                callback();
        });
        timer.onComplete = () => Manager.Despawn(timer);
    }

    private void Set(float newInterval, int newCount)
    {
        interval = Math.Max(MIN_TICK_TIME, newInterval);
        repeatCount = _remainingCount = newCount;
        currentDeltaTime = 0;
    }

    private void Advance(float elapsed)
    {
        var before = currentDeltaTime;
        currentDeltaTime += elapsed;
        if (before >= interval || currentDeltaTime < interval)
        {
            Raise(onTick, nameof(onTick));
            return;
        }
        var crossed = Math.Max(1, (int)(currentDeltaTime / interval));
        if (_remainingCount != 0 && _remainingCount <= crossed)
        {
            isRunning = false;
            Raise(onComplete, nameof(onComplete));
            return;
        }
        if (_remainingCount > 0)
            _remainingCount -= crossed;
        // The time beyond the interval is dropped: who needs a fixed end compares with the clock.
        currentDeltaTime = 0;
        Raise(onRepeat, nameof(onRepeat));
    }

    private static void Raise(Action? callbacks, string name)
    {
        try
        {
            callbacks?.Invoke();
        }
        catch (Exception e)
        {
            Host.Current.Log.Error($"Timer {name} callback error{e}");
        }
    }
}
