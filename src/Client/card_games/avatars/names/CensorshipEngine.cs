using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;

namespace cardGames;

/// <summary>Finds and masks unwanted words in names. All engines share the list that was downloaded last; before that nothing is filtered.</summary>
public sealed class CensorshipEngine
{
    private const string ListFile = "censorship.encrypted.json";

    private static readonly PerHost<IReadOnlyList<ListedWord>> words = new(() => []);

    /// <param name="owner">Downloads the list anew, as long as this lives; null uses it as it is, or as another engine will make it.</param>
    public CensorshipEngine(Component? owner)
    {
        if (owner != null)
            DownloadWords(owner);
    }

    /// <summary>Until it has come, the list before stays in use.</summary>
    public static void DownloadWords(Component owner) =>
        RemoteAssetManager.instance.LoadInBackground(ListFile, CahceRefreshInterval.EveryDay, owner, ReadWords);

    /// <param name="is_replase">Masks the listed words with "#".</param>
    /// <param name="text">The value, masked if that was asked for.</param>
    /// <returns>True if the value is clean; false if it holds a listed word, or is null.</returns>
    public bool FindBadWord(bool is_replase, string? value, [NotNullIfNotNull(nameof(value))] out string? text)
    {
        text = value;
        if (text == null)
            return false;
        var isClean = true;
        foreach (var word in words.Value)
        {
            if (!word.IsIn(text))
                continue;
            isClean = false;
            if (is_replase)
                text = word.Mask(text);
        }
        return isClean;
    }

    private static void ReadWords(JsonNode answer)
    {
        var listed = JsonNode.Parse(Decrypt(answer.Text("line"))).Array("words").Select(entry => entry.Text("word"));
        words.Value = [.. listed.Where(word => !string.IsNullOrWhiteSpace(word)).Select(word => new ListedWord(word))];
    }

    private static string Decrypt(string line)
    {
        var app = MultiAppManager.AppModel!;
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(app.WordListKey ?? "");
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(line), Encoding.UTF8.GetBytes(app.WordListIV ?? "")));
    }
}
