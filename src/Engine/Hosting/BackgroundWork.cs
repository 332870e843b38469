namespace Engine;

/// <summary>
/// Runs what must not hold up the frame: requests, parsing, files. All such work of a host starts here, so that a test
/// can run it between two steps and get the same result every time.
/// </summary>
public class BackgroundWork
{
    /// <summary>Measures the time-outs of the work.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public Task Run(Action job) => Run(() =>
    {
        job();
        return true;
    });

    public Task<T> Run<T>(Func<T> job) => Run(() => Task.FromResult(job()));

    public Task<T> Run<T>(Func<Task<T>> job)
    {
        var result = new TaskCompletionSource<T>();
        Start(async () =>
        {
            try { result.SetResult(await job()); }
            catch (Exception e) { result.SetException(e); }
        });
        return result.Task;
    }

    /// <summary>Starts a job outside the step. Its task never fails.</summary>
    protected internal virtual void Start(Func<Task> job) => Task.Run(job);
}
