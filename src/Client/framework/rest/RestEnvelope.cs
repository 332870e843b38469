using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Velmora.Bits;

namespace common.comm;

/// <summary>A server's answer to one command.</summary>
/// <param name="IsObject">The answer is a JSON object, as it should be.</param>
/// <param name="Content">Its member that is named after the command; null if there is none.</param>
/// <param name="Text">For the log: the content as JSON, or the whole answer if that is no object.</param>
public sealed record RestAnswer(bool IsJson, bool IsObject, JsonNode? Content, string Text)
{
    /// <summary>The content is missing, a plain value, or an object or array with nothing in it.</summary>
    public bool IsEmpty => Content is not (JsonObject { Count: > 0 } or JsonArray { Count: > 0 });

    /// <summary>The answer has arrived whole, but is refused as JSON for a repeated key or half a surrogate pair. A second try would bring the same.</summary>
    public bool IsMiswritten { get; init; }
}

/// <summary>How requests and answers travel to and from the web servers, for the game's client and the framework's alike.</summary>
public static class RestEnvelope
{
    /// <summary>Stands in for a token that must not be used.</summary>
    public const string InvalidToken = "INVALID_LOGIN_TOKEN";

    // Names and messages in any script go out as they are, not as escapes six times as long.
    private static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly JsonSerializerOptions indented = new(plain) { WriteIndented = true, NewLine = "\n" };

    public static string Write(JsonNode? node) => node?.ToJsonString(plain) ?? "null";

    public static string WriteIndented(JsonNode node) => node.ToJsonString(indented);

    /// <param name="utp">The time of sending, in milliseconds.</param>
    public static string CreateSignature(string body, string constant, long utp) =>
        Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(body + constant + utp)));

    /// <param name="digest">Without one the request is unsigned.</param>
    public static WebMessage Compose(string address, string body, string? token, long utp, string? digest, bool isResend, TimeSpan? timeOut = null)
    {
        var message = new WebMessage(address) { Body = WebBody.Json(body), TimeOut = timeOut };
        message.Headers["Cache-Control"] = "no-cache";
        if (!string.IsNullOrEmpty(token))
            (message.Headers["Auth-Token"], message.Headers["Cookie"]) = (token, "lt=" + token);
        if (digest != null)
            (message.Headers["utp"], message.Headers["Digest"]) = (utp.ToString(), digest);
        if (isResend)
            message.Headers["Retry"] = "1";
        message.Headers["Accept-Encoding"] = "gzip";
        return message;
    }

    /// <summary>Unpacks and parses an answer. A long one takes several frames, so call this off the main thread.</summary>
    public static RestAnswer Read(WebAnswer answer, string command)
    {
        var text = "";
        try
        {
            var isPacked = answer.Headers.GetValueOrDefault("Content-Encoding") == "gzip" && Gzip.IsPacked(answer.Bytes);
            text = isPacked ? Gzip.ReadText(answer.Bytes) : answer.Text;
            return StrictJson.Parse(text) is JsonObject root
                ? new(IsJson: true, IsObject: true, root[command], Write(root[command]))
                : new(IsJson: true, IsObject: false, null, text);
        }
        catch (Exception e) when (e is JsonException or InvalidDataException or IOException)
        {
            return new(IsJson: false, IsObject: false, null, text) { IsMiswritten = StrictJson.IsWellFormed(text) };
        }
    }

    public static bool IsSuccess(JsonNode? content) => ValueOf(content, "sts") is "S" or "s";

    /// <returns>0 if the answer names none.</returns>
    public static int ErrorNumber(JsonNode? content) =>
        double.TryParse(ValueOf(content, "eNr"), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? (int)number : 0;

    private static string? ValueOf(JsonNode? content, string key) => ((content as JsonObject)?[key] as JsonValue)?.ToString();
}
