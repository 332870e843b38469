using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Velmora.Bits;

namespace common.utils;

/// <summary>Whole JSON documents: from outside, and kept on the device.</summary>
public static class JsonUtils
{
    /// <inheritdoc cref="StrictJson.Parse"/>
    public static JsonNode? Parse(string text) => StrictJson.Parse(text);

    /// <param name="path">Below the folder of the program's data.</param>
    public static void SaveJsonFile(JsonNode node, string path) => WholeFile.Write(FileOf(path), Encoding.UTF8.GetBytes(node.ToJsonString()));

    /// <returns>None without the file. A damaged one counts as missing, so that whoever reads it fetches the content again.</returns>
    public static JsonNode? LoadJsonFile(string path)
    {
        var file = FileOf(path);
        if (!File.Exists(file))
            return null;
        try
        {
            return Parse(File.ReadAllText(file));
        }
        catch (JsonException error)
        {
            LoggerController.Warning($"{file} holds no JSON and is read as missing: {error.Message}");
            return null;
        }
    }

    private static string FileOf(string path)
    {
        var below = path.TrimStart('/');
        return PathBelow.Leaves(below)
            ? throw new ArgumentException($"The path '{path}' leaves the folder of the program's data; name a file below it.")
            : Path.Combine(Host.Current.DataFolder.Data, below);
    }
}
