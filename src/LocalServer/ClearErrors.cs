/*
 * Answers failed requests with their method, path and reason, whether they fail by an exception or
 * by a bare error status.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.WebUtilities;

namespace LocalServer;

/// <summary>Whatever a request fails by, its sender can read why.</summary>
internal static class ClearErrors
{
    public static void Use(WebApplication web)
    {
        // Registered first, so it wraps everything added later, the status pages included.
        web.Use(Explain);
        web.UseStatusCodePages(page => CommandService.Refuse(page.HttpContext,
            $"{page.HttpContext.Request.Method} {page.HttpContext.Request.Path}: {ReasonPhrases.GetReasonPhrase(page.HttpContext.Response.StatusCode)}",
            page.HttpContext.Response.StatusCode));
    }

    private static async Task Explain(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Exception e) when (!context.Response.HasStarted && !context.RequestAborted.IsCancellationRequested)
        {
            // A malformed request keeps the status that its exception carries, such as 413 for a
            // body that is too large; any other exception becomes 500. Once the response has
            // started or the client has gone, the filter lets the exception pass on, as no new
            // answer could be sent.
            var status = (e as BadHttpRequestException)?.StatusCode ?? StatusCodes.Status500InternalServerError;
            await CommandService.Refuse(context, $"{context.Request.Method} {context.Request.Path}: {e.Message}", status);
        }
    }
}
