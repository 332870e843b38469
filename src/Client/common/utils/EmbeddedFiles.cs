using System.Text.Json.Nodes;

namespace common.utils;

/// <summary>The data files that are compiled into the game, by their names without a folder.</summary>
public static class EmbeddedFiles
{
    /// <returns>Null if there is no such file.</returns>
    public static string? ReadText(string name)
    {
        using var stream = typeof(EmbeddedFiles).Assembly.GetManifestResourceStream(name);
        return stream == null ? null : new StreamReader(stream).ReadToEnd();
    }

    /// <inheritdoc cref="ReadText"/>
    public static JsonNode? ReadJson(string name) => ReadText(name) is { } text ? JsonNode.Parse(text) : null;
}
