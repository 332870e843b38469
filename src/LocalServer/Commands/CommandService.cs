using System.IO.Compression;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>The web interface: a command's name in the address, a JSON object in the body, and the answer under the command's name.</summary>
public static class CommandService
{
    private const long LongestBody = 32 << 20;

    private static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static void Map(WebApplication web, Backend backend)
    {
        web.MapPost("/api/{**command}", (HttpContext context, string command) => Handle(context, backend, command));
        web.MapPost("/features/{**command}", (HttpContext context, string command) => Handle(context, backend, command));
    }

    private static async Task Handle(HttpContext context, Backend backend, string path)
    {
        path = CommandTable.PathOf(path);
        if (!CommandTable.All.TryGetValue(path, out var command))
        {
            await Refuse(context, $"There is no command '{path}'.", StatusCodes.Status404NotFound);
            return;
        }
        if (context.Request.ContentLength > LongestBody)
        {
            await Refuse(context, $"The body is longer than {LongestBody} bytes.", StatusCodes.Status413PayloadTooLarge);
            return;
        }
        var bytes = new MemoryStream();
        await context.Request.Body.CopyToAsync(bytes, context.RequestAborted);
        JsonObject body;
        try
        {
            body = JsonNode.Parse(bytes.ToArray()) as JsonObject ?? throw new JsonException("it is no object");
        }
        catch (JsonException e)
        {
            await Refuse(context, $"The body of '{path}' is not understood: {e.Message}");
            return;
        }
        var token = context.Request.Headers["Auth-Token"].ToString();
        var hasCookie = context.Request.Cookies["lt"] == token;
        var state = backend.Accounts.Check(token, out var session);
        // The second try of a login comes with another token than the first.
        var id = $"{(command.NeedsLogin ? token : "")}\n{path}\n{body.ToJsonString()}";
        if (command.NeedsLogin && (state == TokenState.Unknown || !hasCookie))
        {
            // Deleting an account ends its login, also when the answer to that gets lost.
            await (hasCookie && IsRetry(context) && backend.Answers.Find(id) is { } given
                ? Send(context, backend, given)
                : Refuse(context, "The token and the cookie are not those of a login.", StatusCodes.Status401Unauthorized));
            return;
        }
        var request = new CommandRequest(backend, body, session);
        var error = backend.Switches.ErrorNumber > 0 ? Answers.Failure(backend.Switches.ErrorNumber, "switched on")
            : !command.NeedsLogin ? null
            : state == TokenState.Replaced ? Answers.Failure(Answers.ReplacedByAnotherLogin)
            : request.IsForAnother ? Answers.Failure(Answers.OtherPlayer, "The command speaks for another player than the one who is logged in.")
            : command.IsSigned && !Signatures.IsGenuine(session!.App, bytes.ToArray(), context.Request.Headers["utp"], context.Request.Headers["Digest"])
                ? Answers.Failure(Answers.BadSignature, "The digest doesn't belong to this body and time.")
            : null;
        await Answer(context, command, path, id, error, request);
    }

    private static async Task Answer(HttpContext context, ServerCommand command, string path, string id, JsonObject? error, CommandRequest request)
    {
        var backend = request.Backend;
        string Write(JsonObject answer) => new JsonObject { [CommandTable.NameOf(path)] = answer }.ToJsonString(plain);
        if (error != null)
        {
            if (!IsRetry(context))
                backend.Answers.Forget(id);
            await Send(context, backend, Write(error));
            return;
        }
        var answer = backend.Answers.Answer(id, IsRetry(context), () => Write(command.Answer(request)));
        if (backend.Switches.TakeDroppedAnswer())
        {
            context.Abort();
            return;
        }
        await Send(context, backend, answer);
        backend.Answers.NoteSent(id);
    }

    private static bool IsRetry(HttpContext context) => context.Request.Query["retry"] == "1";

    private static async Task Send(HttpContext context, Backend backend, string answer)
    {
        context.Response.ContentType = "application/json";
        var bytes = Encoding.UTF8.GetBytes(answer);
        if (backend.Switches.Gzip && context.Request.Headers.AcceptEncoding.ToString().Contains("gzip"))
        {
            context.Response.Headers.ContentEncoding = "gzip";
            using var packed = new MemoryStream();
            using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
                gzip.Write(bytes);
            bytes = packed.ToArray();
        }
        await context.Response.Body.WriteAsync(bytes, context.RequestAborted);
        await context.Response.CompleteAsync();
    }

    internal static Task Refuse(HttpContext context, string reason, int status = StatusCodes.Status400BadRequest)
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsJsonAsync(new JsonObject { ["error"] = reason });
    }
}
