using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace common.utils;

/// <summary>Whole JSON documents: from outside, and kept on the device.</summary>
public static class JsonUtils
{
    /// <summary>
    /// Use this for all text from outside. <see cref="JsonNode"/> by itself accepts a repeated key and half a surrogate pair,
    /// and raises other kinds of errors later, when somebody reads that member.
    /// </summary>
    /// <exception cref="JsonException">The text is not valid JSON.</exception>
    public static JsonNode? Parse(string text)
    {
        try
        {
            var document = JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false });
            // Writing decodes every key and every text.
            document?.ToJsonString();
            return document;
        }
        catch (Exception error) when (error is InvalidOperationException or ArgumentException)
        {
            throw new JsonException(error.Message, error);
        }
    }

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
