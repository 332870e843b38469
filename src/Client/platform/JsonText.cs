using System.Text.Json;
using System.Text.Json.Nodes;

namespace platform;

/// <summary>Reads the answers of outside services.</summary>
public static class JsonText
{
    /// <summary>Returns null for a text that is no JSON object.</summary>
    public static JsonObject? ParseObject(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
