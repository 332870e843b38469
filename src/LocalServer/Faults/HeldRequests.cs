using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// Lets web requests wait on the server's clock. Whoever drives a virtual clock overrides this to learn of them: such a
/// request is not answered until time passes, so waiting for its answer first would wait for ever.
/// </summary>
public class HeldRequests(TimeProvider time)
{
    /// <summary>Completes after the duration; with <see cref="Timeout.InfiniteTimeSpan"/> never. Cancelled when the client gives up.</summary>
    public virtual Task Hold(HttpContext context, TimeSpan duration) => Task.Delay(duration, time, context.RequestAborted);
}
