/*
 * Moves routines and awaited waits forward from step to step. Start runs a routine's first part at
 * once and lists it; Step advances the routines whose wait is over and then completes the waiters,
 * while EndStep serves those that wait for the end of the step. Ended entries stay listed until a
 * pass sweeps them out, so code that runs on the way can add or stop entries without shifting an
 * index.
 */
using System.Collections;

namespace Engine;

/// <summary>Carries on the host's routines and awaited tasks.</summary>
internal sealed class Routines(Host host)
{
    private sealed record Waiter(Component Owner, Wait Wait, double Begin, long Since, TaskCompletionSource Source);

    private readonly List<Routine> running = [];
    private readonly List<Waiter> waiters = [];

    public int Count => running.Count(routine => routine.IsRunning) + waiters.Count(waiter => !waiter.Source.Task.IsCompleted);

    public Routine Start(Component owner, IEnumerator body)
    {
        var routine = new Routine(owner, body);
        if (!owner.IsAlive() || !owner.Node.IsActive)
        {
            routine.Stop();
            return routine;
        }
        // Listed before its first part runs, so that StopAll finds it even when called from inside
        // the body.
        running.Add(routine);
        routine.Advance(host);
        return routine;
    }

    public void StopAll(Component owner)
    {
        // Stop can run a body's "finally" blocks, and these may start routines; an index bears the
        // growing list where foreach would throw.
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner)
                running[i].Stop();
        }
    }

    public Task Await(Component owner, Wait wait)
    {
        if (SynchronizationContext.Current != host.MainThread)
            throw new InvalidOperationException(
                $"{owner} waits outside of the host's steps and would go on on another thread. Begin in MainThread.Post, in a test in HeadlessHost.Do.");
        if (!owner.IsAlive())
            return Task.FromCanceled(new CancellationToken(true));
        var source = new TaskCompletionSource();
        var end = owner.AtEnd(() => source.TrySetCanceled());
        source.Task.ContinueWith(_ => end.Dispose(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        waiters.Add(new(owner, wait, wait.Begin(host.Time), host.Time.Step, source));
        return source.Task;
    }

    public void Step()
    {
        // A routine that ends releases those that wait for it in the same step, whatever their order.
        for (var again = true; again;)
        {
            again = false;
            for (var i = 0; i < running.Count; i++)
            {
                var routine = running[i];
                if (!routine.IsRunning || routine.WaitsForEndOfStep || !IsDue(routine))
                    continue;
                routine.Advance(host);
                // If A is listed before B and waits for it, B ends in this pass and the next pass
                // advances A. Other waits begun in this step aren't due before the next one.
                again |= !routine.IsRunning;
            }
        }
        running.RemoveAll(static routine => !routine.IsRunning);
        Complete(false);
    }

    public void EndStep()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i].IsRunning && running[i].WaitsForEndOfStep)
                running[i].Advance(host);
        }
        Complete(true);
    }

    private bool IsDue(Routine routine)
    {
        // Uncaught, a condition that throws would break off the pass for the routines behind it.
        try
        {
            return routine.IsDue(host.Time);
        }
        catch (Exception e)
        {
            routine.Stop();
            host.Report(e, routine.Owner, "the condition of a routine");
            return false;
        }
    }

    private void Complete(bool atEnd)
    {
        // Completing a source may run the code after its await right here; what that awaits anew
        // is left to a later pass.
        var count = waiters.Count;
        for (var i = 0; i < count; i++)
        {
            var waiter = waiters[i];
            // A wait begun in step 7 ends in step 8 at the earliest, but one for the end of the
            // step ends with step 7.
            if (waiter.Source.Task.IsCompleted || waiter.Wait is Wait.StepEnd != atEnd || (!atEnd && waiter.Since == host.Time.Step))
                continue;
            try
            {
                if (waiter.Wait.IsOver(host.Time, waiter.Begin))
                    waiter.Source.TrySetResult();
            }
            catch (Exception e)
            {
                waiter.Source.TrySetException(e);
            }
        }
        waiters.RemoveAll(static waiter => waiter.Source.Task.IsCompleted);
    }
}
