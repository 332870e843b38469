using System.Text.Json;
using System.Text.Json.Nodes;

namespace Velmora.Bits;

public static class StrictJson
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

    /// <summary>True if the text follows the grammar of JSON; <see cref="Parse"/> may still refuse it.</summary>
    public static bool IsWellFormed(string text)
    {
        try
        {
            JsonDocument.Parse(text).Dispose();
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
