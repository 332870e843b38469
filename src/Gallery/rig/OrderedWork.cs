using System.Collections.Concurrent;
using Engine;

namespace Gallery;

/// <summary>
/// Runs the background work of a world's games between their steps, one job at a time and in the order in which the jobs
/// were started. So an answer always arrives in the same step, however busy the machine is.
/// </summary>
internal sealed class OrderedWork : BackgroundWork
{
    /// <summary>Real time after which a job counts as stuck.</summary>
    private static readonly TimeSpan LongestJob = TimeSpan.FromSeconds(60);

    private readonly AsyncLocal<Job?> current = new();
    private readonly ConcurrentQueue<(Job Job, Func<bool> Go)> turns = new();

    /// <summary>The job that the running code belongs to.</summary>
    public Job? Current => current.Value;

    /// <summary>Gives a parked job another turn, which <paramref name="wake"/> begins. Any thread may call.</summary>
    /// <param name="wake">Returns false if the job no longer waits for this, so that there is no turn to wait for.</param>
    public void Resume(Job job, Func<bool> wake) => turns.Enqueue((job, wake));

    /// <summary>Returns when every job has ended or is parked.</summary>
    public void Settle()
    {
        if (turns.IsEmpty)
            return;
        // What a job awaits must not go on in the step of a host, for which this thread would wait in vain.
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        try
        {
            while (turns.TryDequeue(out var turn))
                turn.Job.TakeTurn(turn.Go);
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(context);
        }
    }

    protected override void Start(Func<Task> work)
    {
        var job = new Job();
        var caller = ExecutionContext.Capture()!;
        turns.Enqueue((job, Begin));

        bool Begin()
        {
            ExecutionContext.Run(caller, state => _ = Run(), null);
            return true;
        }

        async Task Run()
        {
            current.Value = job;
            try { await work(); }
            finally { job.End(); }
        }
    }

    internal sealed class Job
    {
        private readonly ManualResetEventSlim isStill = new(initialState: false, spinCount: 0);
        private volatile bool hasEnded;

        /// <summary>Ends the job's turn: it waits for virtual time now.</summary>
        public void Park() => isStill.Set();

        public void End()
        {
            hasEnded = true;
            isStill.Set();
        }

        public void TakeTurn(Func<bool> go)
        {
            isStill.Reset();
            if (hasEnded || !go())
                return;
            if (!isStill.Wait(LongestJob))
                throw new TimeoutException($"Background work has not ended within {LongestJob.TotalSeconds} s. "
                    + "On the rig, only the world's own server may keep a request waiting.");
        }
    }
}
