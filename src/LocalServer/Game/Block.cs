using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace LocalServer;

/// <summary>The values of a socket message: texts and further blocks, in braces and between commas. What is missing reads as "", 0 or an empty block.</summary>
public class Block
{
    private const int DeepestNesting = 32;

    /// <summary>In bytes, once it is unpacked.</summary>
    private const int LongestJson = 64 << 10;

    private static readonly char[] delimiters = ['{', '}', ','];

    /// <summary>Each is a string or a block.</summary>
    private readonly List<object> items;

    /// <param name="values">Blocks, texts, numbers, truth values, enums as their numbers, JSON, or null for an empty text. Anything else counts as its text.</param>
    /// <exception cref="ArgumentException">A text holds a brace or a comma, for which the format has no escape.</exception>
    public Block(params object?[] values) => items = [.. values.Select(ItemOf)];

    public int Count => items.Count;

    /// <summary>Returns the text in which a packed JSON document travels.</summary>
    public static string Packed(JsonNode json)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(json.ToJsonString()));
        return Convert.ToBase64String(packed.ToArray());
    }

    /// <summary>Returns the text in which a JSON document travels unpacked.</summary>
    /// <remarks>Readers turn every ~ ( ) into , { }. Where a string holds one of them itself, a JSON escape keeps it from that.</remarks>
    public static string Plain(JsonNode json) => json.ToJsonString()
        .Replace("~", @"\u007E").Replace("(", @"\u0028").Replace(")", @"\u0029")
        .Replace(',', '~').Replace('{', '(').Replace('}', ')');

    /// <summary>Returns the text without the characters that can't travel in a message.</summary>
    public static string Cleaned(string text) => string.Concat(text.Split(delimiters));

    public string Text(int index) => items.ElementAtOrDefault(index) as string ?? "";

    public int Int(int index) => int.TryParse(Text(index), CultureInfo.InvariantCulture, out var number) ? number : 0;

    public long Long(int index) => long.TryParse(Text(index), CultureInfo.InvariantCulture, out var number) ? number : 0;

    public Block Inner(int index) => items.ElementAtOrDefault(index) as Block ?? new();

    /// <summary>Reads a JSON object that travels plain or packed. Returns null if there is none.</summary>
    public JsonObject? Json(int index)
    {
        try
        {
            var text = Text(index);
            if (!text.StartsWith('('))
                text = Encoding.UTF8.GetString(Gzip.Unpack(Convert.FromBase64String(text), LongestJson));
            return JsonNode.Parse(text.Replace('~', ',').Replace('(', '{').Replace(')', '}')) as JsonObject;
        }
        catch (Exception e) when (e is FormatException or InvalidDataException or JsonException)
        {
            return null;
        }
    }

    public override string ToString() => $"{{{string.Join(',', items)}}}";

    /// <summary>Reads the items of the block that opens at <paramref name="at"/>, and moves behind it. Returns null if it is malformed.</summary>
    private protected static object[]? Read(string text, ref int at, int depth = 1)
    {
        var read = new List<object>();
        do
        {
            var start = at + 1;
            at = text.IndexOfAny(delimiters, start);
            if (at < 0)
                return null;
            if (text[at] != '{')
                read.Add(text[start..at]);
            else if (at == start && depth < DeepestNesting && Read(text, ref at, depth + 1) is { } inner && at < text.Length)
                read.Add(new Block(inner));
            else
                return null;
        }
        while (text[at] == ',');
        return text[at++] == '}' ? [.. read] : null;
    }

    private static object ItemOf(object? value) => value switch
    {
        Block block => block,
        bool flag => flag ? "1" : "0",
        Enum choice => choice.ToString("D"),
        JsonNode json => Plain(json),
        _ => Checked(Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""),
    };

    private static string Checked(string text) =>
        text.IndexOfAny(delimiters) < 0 ? text : throw new ArgumentException($"'{text}' can't travel in a socket message: remove its braces and commas.");
}
