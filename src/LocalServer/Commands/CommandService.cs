using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using static LocalServer.Commands;

namespace LocalServer;

/// <summary>The web interface: a command's path in the address, a JSON object in the body, and the answer under the command's name.</summary>
internal sealed class CommandService(Backend backend)
{
    public const string TokenHeader = "Auth-Token";

    private static readonly string[] roots = ["/api", "/features"];
    private static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    // Pieces of a body are stored and come back deeper inside other answers, which must stay readable.
    private static readonly JsonDocumentOptions strict = new() { MaxDepth = 16, AllowDuplicateProperties = false };

    /// <param name="Id">The same for all tries of one request.</param>
    private sealed record Call(HttpRequest Http, Command Command, byte[] Bytes, Request Request, string Token, string Id);

    private readonly GivenAnswers given = new(backend);

    public void Map(WebApplication web)
    {
        foreach (var root in roots)
            web.MapPost(root + "/{**command}", Handle);
    }

    /// <summary>Returns the path of the command that an address names, or null.</summary>
    public static string? CommandIn(PathString address)
    {
        foreach (var root in roots)
        {
            if (address.StartsWithSegments(root, out var rest))
                return PathOf(rest.Value ?? "");
        }
        return null;
    }

    private async Task Handle(HttpContext context)
    {
        var call = await Read(context.Request);
        var answer = backend.Run(() => Answer(call));
        await Send(context, answer);
        if (!WebFaults.SpoilsAnswer(context))
            backend.Run(() => NoteSent(call));
        await context.Response.CompleteAsync();
    }

    private async Task<Call> Read(HttpRequest http)
    {
        var path = CommandIn(http.Path)!;
        var command = backend.Commands.Find(path) ?? throw new BadRequest($"There is no command '{path}'.", StatusCodes.Status404NotFound);
        using var buffer = new MemoryStream();
        await http.Body.CopyToAsync(buffer, http.HttpContext.RequestAborted);
        var bytes = buffer.ToArray();
        var token = http.Headers[TokenHeader].ToString();
        try
        {
            var body = JsonNode.Parse(bytes, documentOptions: strict) as JsonObject ?? throw new JsonException("It is no object.");
            // The second try of a login comes with another token than the first.
            var identity = $"{(command.Access == Access.Open ? "" : token)}\n{path}\n{body.ToJsonString()}";
            _ = long.TryParse(http.Query["claim"], CultureInfo.InvariantCulture, out var claim);
            return new(http, command, bytes, new(body, claim), token, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(identity))));
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or ArgumentException)
        {
            throw new BadRequest($"The body of '{path}' is not understood: {e.Message}");
        }
    }

    private string Answer(Call call)
    {
        // A first try wipes out what the same request got earlier, also when it is turned away: its retry must not get that.
        if (call.Http.Query["retry"] != "1")
            given.Forget(call.Id);
        // A claim with a number is known to the player's own state, which answers it with today's balance.
        var earlier = call.Request.Claim == 0 ? given.Find(call.Id) : null;
        Login? login = null;
        if (call.Command.Access != Access.Open)
        {
            var hasCookie = call.Command.Access == Access.Token || call.Http.Cookies["lt"] == call.Token;
            login = hasCookie ? backend.Get<Accounts>().FindLogin(call.Token) : null;
            // Deleting an account ends its login, but the answer to that may have been lost.
            if (login == null && hasCookie && earlier != null)
                return earlier;
            if (login == null)
                throw new BadRequest("The token and the cookie are not those of a login.", StatusCodes.Status401Unauthorized);
        }
        if ((backend.Commands.TakeFault(call.Command) ?? Objection(call, login)) is { } failure)
            return Write(failure);
        var changes = backend.Store.Changes;
        var answer = earlier ?? Write(backend.Commands.Run(call.Command, login?.Player, call.Request));
        // A mere question is answered anew: the same one may have been asked a while ago, before this one's first try was lost.
        if (earlier != null || backend.Store.Changes != changes)
            given.Keep(call.Id, answer);
        return answer;

        string Write(JsonObject answer)
        {
            var name = login != null && call.Command.NameFor is { } nameFor ? nameFor(login.Player, call.Request) : call.Command.Name;
            return new JsonObject { [name] = answer }.ToJsonString(plain);
        }
    }

    /// <summary>A login may well be carried out twice. But its body is always the same, and the answer to an earlier one shows the player as he was then.</summary>
    private void NoteSent(Call call)
    {
        if (call.Command.Access == Access.Open)
            given.Forget(call.Id);
        else
            given.NoteSent(call.Id);
    }

    private static JsonObject? Objection(Call call, Login? login)
    {
        if (login == null)
            return null;
        if (login.IsReplaced)
            return Answers.Failure(call.Command.Access == Access.Token ? Answers.ReplacedAtSlotMachine : Answers.ReplacedByAnotherLogin);
        var headers = call.Http.Headers;
        var mustBeGenuine = call.Command.Access is Access.Signed or Access.Admin || headers.ContainsKey("Digest");
        if (mustBeGenuine && !Signatures.IsGenuine(login.Player.Brand, call.Bytes, headers["utp"], headers["Digest"]))
            return Answers.Failure(Answers.BadSignature, "The digest doesn't belong to this body and time.");
        return null;
    }

    private static async Task Send(HttpContext context, string answer)
    {
        context.Response.ContentType = "application/json";
        var bytes = Encoding.UTF8.GetBytes(answer);
        if (context.Request.Headers.AcceptEncoding.ToString().Contains("gzip"))
        {
            context.Response.Headers.ContentEncoding = "gzip";
            using var packed = new MemoryStream();
            using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
                gzip.Write(bytes);
            bytes = packed.ToArray();
        }
        await context.Response.Body.WriteAsync(bytes, context.RequestAborted);
    }
}
