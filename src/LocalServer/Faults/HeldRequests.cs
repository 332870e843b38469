using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// Lets web requests wait on the server's clock. Whoever drives a virtual clock must know of them: such a request will
/// not be answered until time passes, so waiting for its answer first would wait for ever.
/// </summary>
public sealed class HeldRequests(TimeProvider time)
{
    /// <summary>Raised when a request waits for the clock.</summary>
    public event Action<HttpRequest>? Held;

    /// <summary>Raised inside the clock's timer, before the request goes on.</summary>
    public event Action<HttpRequest>? Releasing;

    /// <summary>Raised inside the clock's timer, after the request was let go. A listener may wait there for its answer.</summary>
    public event Action? Released;

    /// <summary>Completes after the duration; with <see cref="Timeout.InfiniteTimeSpan"/> never. Cancelled when the client gives up.</summary>
    public async Task Hold(HttpContext context, TimeSpan duration)
    {
        if (duration == TimeSpan.Zero)
            return;
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var aborted = context.RequestAborted;
        var gate = new Lock();
        using var abort = aborted.Register(() =>
        {
            lock (gate)
                over.TrySetCanceled(aborted);
        });
        using var timer = time.CreateTimer(_ => Release(), null, duration, Timeout.InfiniteTimeSpan);
        Held?.Invoke(context.Request);
        await over.Task;

        void Release()
        {
            // The context of an aborted request is recycled, so it must not be touched any more.
            lock (gate)
            {
                if (over.Task.IsCompleted)
                    return;
                Releasing?.Invoke(context.Request);
                over.SetResult();
            }
            Released?.Invoke();
        }
    }
}
