using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace common.comm;

/// <summary>How requests and answers travel between the game and its web servers.</summary>
public static class RestEnvelope
{
    // Names and messages in any script go out as they are, not as escapes six times as long.
    private static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write(JsonNode? node) => node?.ToJsonString(plain) ?? "null";

    /// <param name="utp">The time of sending, in milliseconds.</param>
    public static string CreateSignature(string body, string constant, long utp) =>
        Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(body + constant + utp)));

    /// <param name="digest">Without one the request is unsigned.</param>
    public static WebMessage Compose(string address, string body, string? token, long utp, string? digest, bool isResend)
    {
        var message = new WebMessage(address) { Body = WebBody.Json(body) };
        message.Headers["Cache-Control"] = "no-cache";
        if (!token.IsNullOrEmpty())
            (message.Headers["Auth-Token"], message.Headers["Cookie"]) = (token, "lt=" + token);
        if (digest != null)
            (message.Headers["utp"], message.Headers["Digest"]) = (utp.ToString(), digest);
        if (isResend)
            message.Headers["Retry"] = "1";
        message.Headers["Accept-Encoding"] = "gzip";
        return message;
    }

    /// <summary>The answer's text, unpacked if it is packed.</summary>
    public static string ReadText(WebAnswer answer) =>
        answer.Headers.GetValueOrDefault("Content-Encoding") == "gzip" && GZipCompressor.IsGZipCompressedData(answer.Bytes)
            ? GZipCompressor.DecompressBytes(answer.Bytes)
            : answer.Text;
}
