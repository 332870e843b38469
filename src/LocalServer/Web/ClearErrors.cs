using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.WebUtilities;

namespace LocalServer;

/// <summary>A mistake of a web request's sender. He gets the status and the reason, and the server logs nothing.</summary>
public sealed class BadRequest(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public int Status { get; } = status;
}

/// <summary>Lets the sender of a failed request read why it failed, and reports the server's own mistakes.</summary>
internal static class ClearErrors
{
    public static void Use(WebApplication web, ServerErrors errors)
    {
        web.Use((context, next) => Explain(context, next, errors));
        web.UseStatusCodePages(page =>
        {
            var status = page.HttpContext.Response.StatusCode;
            return Refuse(page.HttpContext, $"{NameOf(page.HttpContext)}: {ReasonPhrases.GetReasonPhrase(status)}", status);
        });
    }

    private static async Task Explain(HttpContext context, RequestDelegate next, ServerErrors errors)
    {
        try
        {
            await next(context);
        }
        catch (BadRequest e)
        {
            await Refuse(context, e.Message, e.Status);
        }
        catch (BadHttpRequestException e)
        {
            await Refuse(context, $"{NameOf(context)}: {e.Message}", e.StatusCode);
        }
        catch (Exception e) when (e is OperationCanceledException or ConnectionResetException)
        {
            // The sender has gone, or the server is ending.
            context.Abort();
        }
        catch (Exception e)
        {
            errors.Report(NameOf(context), e);
            await Refuse(context, $"{NameOf(context)}: {e.Message}", StatusCodes.Status500InternalServerError);
        }
    }

    private static string NameOf(HttpContext context) => $"{context.Request.Method} {context.Request.Path}";

    private static Task Refuse(HttpContext context, string reason, int status)
    {
        if (context.Response.HasStarted)
        {
            context.Abort();
            return Task.CompletedTask;
        }
        context.Response.StatusCode = status;
        return context.Response.WriteAsJsonAsync(new JsonObject { ["error"] = reason });
    }
}
