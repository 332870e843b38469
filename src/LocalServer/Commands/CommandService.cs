using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>One request of the client's web interface.</summary>
public sealed record CommandRequest(Backend Backend, string Command, JsonObject Body)
{
    public string Text(string key) => Body[key]?.ToString() ?? "";
}

/// <summary>The web interface: a command's name in the address, a JSON object in the body, and the answer under the command's name.</summary>
public static class CommandService
{
    private const long LongestBody = 32 << 20;

    public static void Map(WebApplication web, Backend backend)
    {
        web.MapPost("/api/{command}", (HttpContext context, string command) => Handle(context, backend, command));
    }

    private static async Task Handle(HttpContext context, Backend backend, string command)
    {
        if (!CommandTable.All.TryGetValue(command, out var handler))
        {
            await Refuse(context, $"There is no command '{command}'.", StatusCodes.Status404NotFound);
            return;
        }
        if (context.Request.ContentLength > LongestBody)
        {
            await Refuse(context, $"The body is longer than {LongestBody} bytes.", StatusCodes.Status413PayloadTooLarge);
            return;
        }
        JsonObject body;
        try
        {
            body = await JsonNode.ParseAsync(context.Request.Body, cancellationToken: context.RequestAborted) as JsonObject
                ?? throw new JsonException("it is no object");
        }
        catch (JsonException e)
        {
            await Refuse(context, $"The body of '{command}' is not understood: {e.Message}");
            return;
        }
        var answer = handler(new CommandRequest(backend, command, body));
        await context.Response.WriteAsJsonAsync(new JsonObject { [command] = answer });
    }

    internal static Task Refuse(HttpContext context, string reason, int status = StatusCodes.Status400BadRequest)
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsJsonAsync(new JsonObject { ["error"] = reason });
    }
}
