using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace common.utils;

/// <summary>
/// Reads the servers' JSON leniently: what is missing, null or of another kind has the default of its type, and numbers can
/// come as texts. Only arrays and objects must be what they are meant to be.
/// </summary>
public static class JsonExtensions
{
    /// <summary>The empty text when it is missing.</summary>
    public static string Text(this JsonNode? node, string key) => node.TextOrNull(key) ?? "";

    public static string? TextOrNull(this JsonNode? node, string key) => node.Member(key).AsText();

    /// <summary>Fractions are cut off.</summary>
    public static int Int(this JsonNode? node, string key) => node.Member(key).AsInt();

    /// <inheritdoc cref="Int"/>
    public static long Long(this JsonNode? node, string key) => (long)node.Member(key).AsDouble();

    public static float Float(this JsonNode? node, string key) => (float)node.Member(key).AsDouble();

    /// <summary>Flags are on at exactly 1.</summary>
    public static bool Flag(this JsonNode? node, string key) => IntUtils.ToOnFlag(node.Int(key));

    /// <summary>For answers that say yes with true, or with any number but 0.</summary>
    public static bool Bool(this JsonNode? node, string key) => bool.TryParse(node.Text(key), out var isTrue) ? isTrue : node.Int(key) != 0;

    /// <summary>Present and not null.</summary>
    public static bool Has(this JsonNode? node, string key) => node.Member(key) != null;

    /// <summary>Empty when it is missing.</summary>
    /// <exception cref="JsonException">There is something else under this key.</exception>
    public static JsonArray Array(this JsonNode? node, string key) => node.Member(key) is { } found ? Expect<JsonArray>(found, node!, key) : [];

    /// <summary>Empty when it is missing.</summary>
    /// <exception cref="JsonException">There is something else under this key.</exception>
    public static JsonObject Object(this JsonNode? node, string key) => node.Member(key) is { } found ? Expect<JsonObject>(found, node!, key) : [];

    /// <summary>Empty when it is missing, null when there is something else under this key.</summary>
    public static JsonObject? ObjectOrNull(this JsonNode? node, string key) =>
        node is JsonObject members && members.TryGetPropertyValue(key, out var found) ? found as JsonObject : [];

    /// <summary>None when it is missing or null.</summary>
    public static JsonNode? Member(this JsonNode? node, string key) => (node as JsonObject)?[key];

    public static IEnumerable<int> Ints(this JsonNode? node, string key) => node.Array(key).Select(AsInt);

    /// <exception cref="JsonException">One of the elements is something else.</exception>
    public static IEnumerable<JsonObject> Objects(this JsonArray array) => array.Select((element, at) => Expect<JsonObject>(element, array, at));

    /// <inheritdoc cref="Objects"/>
    public static IEnumerable<JsonArray> Arrays(this JsonArray array) => array.Select((element, at) => Expect<JsonArray>(element, array, at));

    /// <summary>The value as it was written, texts without their quotes.</summary>
    public static string? AsText(this JsonNode? value) => value is JsonValue ? value.ToString() : null;

    /// <summary>Fractions are cut off.</summary>
    public static int AsInt(this JsonNode? value) => (int)value.AsDouble();

    public static double AsDouble(this JsonNode? value) =>
        double.TryParse(value.AsText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number) ? number : 0;

    private static T Expect<T>(JsonNode? found, JsonNode parent, object key) where T : JsonNode => found as T ?? throw new JsonException(
        $"The server's answer has {(found?.ToJsonString() ?? "null").Max(40)} under '{key}' of {parent.GetPath()}, where {(typeof(T) == typeof(JsonArray) ? "an array" : "an object")} belongs.");
}
