/*
 * Timers enter and leave the running list when their running state changes, and the first one in
 * starts a frame routine that the last one out stops. Each pass measures the real time since the
 * one before and hands it to the listed timers, which count their intervals and call back
 * themselves. The pool lends timers for short waits.
 */
using System.Collections;
using Engine;

namespace Velmora.Bits.Minigame.Helpers;

public sealed partial class Timer
{
    /// <summary>Advances all running timers, from one routine that lives only while there are any.</summary>
    private sealed class TimerManager
    {
        private readonly Host host = Host.Current;
        /// <summary>
        /// Clearing on return also stops the timer, which takes it out of the running list.
        /// </summary>
        private readonly Pool<Timer> _timerPool = new(() => new(0, 1), capacity: 8, onDespawned: timer => timer.Clear());
        private readonly List<Timer> _timers = [];
        private readonly List<Timer> _timersBuffer = [];
        private double _stamp;
        private int lastId;
        private Routine? _loop;

        public int NextId() => lastId++;

        public Timer Spawn() => _timerPool.Spawn();

        public void Despawn(Timer timer) => _timerPool.Despawn(timer);

        public void AddTimer(Timer timer)
        {
            if (_timers.Count == 0)
            {
                // Without a fresh stamp, the first pass would count the idle time before this
                // timer.
                _stamp = host.Time.Real;
                _loop = FrameLoop.StartRoutine(Loop());
            }
            _timers.Add(timer);
        }

        public void RemoveTimer(Timer timer)
        {
            if (_timers.Remove(timer) && _timers.Count == 0)
                FrameLoop.StopRoutine(_loop);
        }

        /// <summary>One pass. A timer that starts during it is first advanced by the next one.</summary>
        private void UpdateTimers()
        {
            var elapsed = host.Time.Real - _stamp;
            // The stamp stays, so short gaps add up: two of 0.01 s make one pass of 0.02 s.
            if (elapsed < MIN_TICK_TIME)
                return;
            _stamp = host.Time.Real;
            // Callbacks may start or stop timers, and changing a list while it is enumerated
            // throws, so the pass walks a copy.
            _timersBuffer.Clear();
            _timersBuffer.AddRange(_timers);
            foreach (var timer in _timersBuffer)
                timer.Advance((float)elapsed);
        }

        private IEnumerator Loop()
        {
            var wait = Wait.Seconds(MIN_TICK_TIME, Clock.Real);
            while (FrameLoop.isRunning)
            {
                yield return wait;
                UpdateTimers();
            }
        }
    }
}
