using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using common.utils;

namespace LocalServer;

/// <summary>Hands out the words that names must not hold, encrypted so that nobody stumbles over them.</summary>
public sealed class WordList : Feature
{
    public const string File = "censorship.encrypted.json";

    /// <summary>Clients search for each entry as a pattern, and mask it only where it stands as plain text.</summary>
    public IReadOnlyList<string> Words { get; set; } = ["idiot", "moron", "jerk", "scum", "cheater", "l[o0]+s[e3]r"];

    public override void Map(WebRoutes web) => web.Get($"{ContentService.Path}/{File}", () => new { line = Encrypt() });

    private string Encrypt()
    {
        // The list's address names no brand, so all brands have the same key.
        var app = JsonNode.Parse(EmbeddedFiles.ReadText("AppData.json")!)!.AsObject().First().Value!;
        var list = new { date = Backend.Time.GetUtcNow().ToString("yyyy-MM-dd"), words = Words.Select(word => new { word }) };
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes((string)app["WordListKey"]!);
        return Convert.ToBase64String(aes.EncryptCbc(JsonSerializer.SerializeToUtf8Bytes(list), Encoding.UTF8.GetBytes((string)app["WordListIV"]!)));
    }
}
