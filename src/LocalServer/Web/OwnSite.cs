using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// Keeps foreign web pages out. Listening on the loopback address is not enough: any page in the player's browser can post there,
/// and one whose name has been pointed at this machine could also read the answers.
/// </summary>
internal static class OwnSite
{
    private static readonly string[] hosts = ["127.0.0.1", "localhost"];

    public static Task Check(HttpContext context, RequestDelegate next)
    {
        var request = context.Request;
        if (!hosts.Contains(request.Host.Host, StringComparer.OrdinalIgnoreCase))
            throw new BadRequest($"The server doesn't answer under the name '{request.Host.Host}'. Use {hosts[0]}.", StatusCodes.Status403Forbidden);
        if (request.Headers.Origin.Count > 0 && request.Headers.Origin != $"{request.Scheme}://{request.Host}")
            throw new BadRequest($"The server takes no requests from pages of '{request.Headers.Origin}'.", StatusCodes.Status403Forbidden);
        return next(context);
    }
}
