using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>
/// Something asked for that takes a while. It ends exactly once, on the main thread and never within the call that asked:
/// with an answer, an error or "cancelled", all of them values of <typeparamref name="T"/>. Wait for it with <c>await</c>,
/// or look at it from step to step.
/// </summary>
public sealed class Request<T> where T : class
{
    private readonly TaskCompletionSource<T> ended = new();
    private readonly CancellationTokenSource cancel;
    private readonly Action<Action> post;
    private readonly T whenCancelled;
    private float progress;
    private int progressPosted;

    /// <param name="post">Brings an action to the main thread.</param>
    /// <param name="whenCancelled">The answer of a request that was cancelled.</param>
    /// <param name="owner">Cancels the request, as <paramref name="closing"/> does.</param>
    internal Request(Action<Action> post, T whenCancelled, CancellationToken owner = default, CancellationToken closing = default)
    {
        this.post = post;
        this.whenCancelled = whenCancelled;
        cancel = CancellationTokenSource.CreateLinkedTokenSource(owner, closing);
        Cancelled = cancel.Token;
    }

    /// <summary>Told on the main thread, at most once a step.</summary>
    public event Action<float>? Progressed;

    public bool IsDone => ended.Task.IsCompleted;

    /// <summary>Absent until the request has ended.</summary>
    public T? Answer => IsDone ? ended.Task.Result : null;

    /// <summary>From 0 to 1; stays 0 when the server doesn't say how much will come.</summary>
    public float Progress => Volatile.Read(ref progress);

    internal CancellationToken Cancelled { get; }

    internal event Action? Ended;

    /// <summary>From now on no other answer than "cancelled" can arrive. Does nothing to a request that has ended. Main thread only.</summary>
    public void Cancel()
    {
        if (!IsDone)
            cancel.Cancel();
    }

    /// <summary>Cancels the request when its owner is destroyed.</summary>
    public Request<T> For(TreeObject owner)
    {
        var end = owner.AtEnd(Cancel);
        Ended += () => end.Dispose();
        return this;
    }

    public Task<T> AsTask() => ended.Task;

    public Awaiter GetAwaiter() => new(this);

    /// <summary>Any thread may report.</summary>
    internal void Report(float value)
    {
        Volatile.Write(ref progress, value);
        if (Interlocked.Exchange(ref progressPosted, 1) == 0)
            post(TellProgress);
    }

    /// <summary>Main thread only. False if the request was cancelled, so that nobody will see this answer.</summary>
    internal bool End(T answer)
    {
        // The last report may still be on its way here.
        if (Volatile.Read(ref progressPosted) == 1)
            TellProgress();
        bool wanted = !Cancelled.IsCancellationRequested;
        ended.SetResult(wanted ? answer : whenCancelled);
        cancel.Dispose();
        Ended?.Invoke();
        return wanted;
    }

    /// <summary>Does the job on another thread and ends the request with its result.</summary>
    internal Request<T> Run(BackgroundWork work, Func<Request<T>, Task<T>> job)
    {
        work.Start(async () =>
        {
            T answer = await job(this);
            post(() => End(answer));
        });
        return this;
    }

    /// <summary>Goes on in the main thread's step wherever the wait began; a task would do so only for a wait that began in a step.</summary>
    public readonly struct Awaiter(Request<T> request) : INotifyCompletion
    {
        public bool IsCompleted => request.IsDone;

        public T GetResult() => request.ended.Task.Result;

        public void OnCompleted(Action continuation)
        {
            var awaited = request;
            awaited.post(() =>
            {
                if (awaited.IsDone)
                    continuation();
                else
                    awaited.Ended += continuation;
            });
        }
    }

    private void TellProgress()
    {
        Volatile.Write(ref progressPosted, 0);
        if (IsDone || Cancelled.IsCancellationRequested)
            return;
        foreach (var listener in Delegate.EnumerateInvocationList(Progressed))
        {
            try { listener(Progress); }
            // Where posted calls fail it is reported; the request must come to its end.
            catch (Exception e) { post(ExceptionDispatchInfo.Capture(e).Throw); }
        }
    }
}
