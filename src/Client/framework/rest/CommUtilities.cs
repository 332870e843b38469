using System.Text.Json.Nodes;

namespace Velmora.Bits.VelmoraRestNetworking;

public static class CommUtilities
{
    /// <summary>A request's body with one member for each entry. The values are copied, since a JSON node can have only one parent.</summary>
    public static JsonObject GetJSONNodeRequestData(IReadOnlyDictionary<string, JsonNode?> data) =>
        new(data.Select(entry => KeyValuePair.Create(entry.Key, entry.Value?.DeepClone())));
}
