using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace LocalServer;

/// <summary>Applies the list of faults to web requests. The error numbers of commands are left to <see cref="Commands"/>.</summary>
internal sealed class WebFaults(Backend backend)
{
    private const string ForeignPage = "<html>Sign in to this network</html>";

    /// <summary>True if the answer to this request will not reach its sender.</summary>
    public static bool SpoilsAnswer(HttpContext context) => context.Features.Get<Fault>() != null;

    public async Task Apply(HttpContext context, RequestDelegate next)
    {
        var path = context.Request.Path;
        if (path == Switches.Path)
        {
            await next(context);
            return;
        }
        string[] addresses = path.StartsWithSegments(ContentService.Path, out var below)
            ? [Target.Web(path.Value!), Target.Content(below.Value!.TrimStart('/'))]
            : [Target.Web(path.Value!)];
        string[] targets = CommandService.CommandIn(path) is { } command ? [.. addresses, Target.Command(command)] : addresses;
        var delay = backend.Faults.Take(targets, FaultKind.Delay);
        var fault = backend.Faults.TakeBreakdown(targets) ?? backend.Faults.Take(addresses, FaultKind.Error);
        context.Features.Set(fault);

        var answer = delay?.After == true || fault?.After == true ? await Capture(context, next) : null;
        if (delay != null)
            await backend.Held.Hold(context, TimeSpan.FromSeconds(delay.Seconds));
        if (fault != null)
            await Strike(context, fault, answer);
        else if (answer != null)
            await context.Response.Body.WriteAsync(answer);
        else
            await next(context);
    }

    private async Task Strike(HttpContext context, Fault fault, byte[]? answer)
    {
        var response = context.Response;
        response.Clear();
        switch (fault.Kind)
        {
            case FaultKind.Silence:
                await backend.Held.Hold(context, Timeout.InfiniteTimeSpan);
                break;
            case FaultKind.Cut:
                // The web server closes the connection after an answer that is shorter than it promised. A bare abort won't do:
                // HTTP clients silently repeat a request of whose answer they have seen nothing.
                response.ContentLength = 1000;
                await response.WriteAsync("{\"");
                break;
            case FaultKind.Damage when answer != null:
                await response.Body.WriteAsync(answer.AsMemory(0, answer.Length / 2));
                break;
            case FaultKind.Damage:
                await response.WriteAsync(ForeignPage);
                break;
            case FaultKind.Missing:
                response.StatusCode = StatusCodes.Status404NotFound;
                break;
            case FaultKind.Error:
                response.StatusCode = fault.Number;
                break;
        }
    }

    /// <summary>Carries the request out, and returns the unpacked answer without sending it.</summary>
    private static async Task<byte[]> Capture(HttpContext context, RequestDelegate next)
    {
        context.Request.Headers.AcceptEncoding = default;
        var wire = context.Features.GetRequiredFeature<IHttpResponseBodyFeature>();
        using var answer = new MemoryStream();
        var buffer = new StreamResponseBodyFeature(answer);
        context.Features.Set<IHttpResponseBodyFeature>(buffer);
        try
        {
            await next(context);
            await buffer.CompleteAsync();
            return answer.ToArray();
        }
        finally
        {
            context.Features.Set(wire);
        }
    }
}
