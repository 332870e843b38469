using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace common.utils;

/// <summary>
/// Reads the servers' JSON leniently: what is missing, null or of another kind has the default of its type, and numbers can
/// come as texts. Only arrays and objects must be what they are meant to be: every method here raises a
/// <see cref="JsonException"/> when it is asked for a member of something that is no object. Where a format allows
/// anything in place of an object, read from <c>node as JsonObject</c>.
/// </summary>
public static class JsonExtensions
{
    /// <summary>The most things that one <see cref="Quantity"/> may name.</summary>
    public const int LargestQuantity = 10_000;

    /// <summary>The empty text when it is missing.</summary>
    public static string Text(this JsonNode? node, string key) => node.TextOrNull(key) ?? "";

    public static string? TextOrNull(this JsonNode? node, string key) => node.Member(key).AsText();

    /// <summary>Fractions are cut off.</summary>
    public static int Int(this JsonNode? node, string key) => node.Member(key).AsInt();

    /// <inheritdoc cref="Int"/>
    public static long Long(this JsonNode? node, string key) => (long)node.Member(key).AsDouble();

    /// <summary>For a number of things that the game makes or shows one by one.</summary>
    /// <exception cref="JsonException">It is above <see cref="LargestQuantity"/>.</exception>
    public static int Quantity(this JsonNode? node, string key) => node.Long(key) <= LargestQuantity
        ? node.Int(key)
        : throw new JsonException($"The server's answer has {node.Text(key).Max(40)} under '{key}' of {node!.GetPath()}, but at most {LargestQuantity} are possible.");

    public static float Float(this JsonNode? node, string key) => (float)node.Member(key).AsDouble();

    /// <summary>Flags are on at exactly 1.</summary>
    public static bool Flag(this JsonNode? node, string key) => IntUtils.ToOnFlag(node.Int(key));

    /// <summary>For answers that say yes with true, or with any number but 0.</summary>
    public static bool Bool(this JsonNode? node, string key) => bool.TryParse(node.Text(key), out var isTrue) ? isTrue : node.Int(key) != 0;

    /// <summary>Present and not null.</summary>
    public static bool Has(this JsonNode? node, string key) => node.Member(key) != null;

    /// <summary>Empty when it is missing.</summary>
    /// <exception cref="JsonException">There is something else under this key.</exception>
    public static JsonArray Array(this JsonNode? node, string key) => node.Member(key).Elements();

    /// <summary>Empty when it is missing.</summary>
    /// <exception cref="JsonException">There is something else under this key.</exception>
    public static JsonObject Object(this JsonNode? node, string key) => node.Member(key) is { } found ? Expect<JsonObject>(found) : [];

    /// <summary>Empty when it is missing, null when there is something else under this key.</summary>
    public static JsonObject? ObjectOrNull(this JsonNode? node, string key) =>
        node is JsonObject members && members.TryGetPropertyValue(key, out var found) ? found as JsonObject : [];

    /// <summary>Null when it is missing or null.</summary>
    /// <exception cref="JsonException">The node is something other than an object.</exception>
    public static JsonNode? Member(this JsonNode? node, string key) => node == null ? null : Expect<JsonObject>(node)[key];

    /// <summary>The node as an array; empty for null.</summary>
    /// <exception cref="JsonException">It is something else.</exception>
    public static JsonArray Elements(this JsonNode? node) => node == null ? [] : Expect<JsonArray>(node);

    public static IEnumerable<int> Ints(this JsonNode? node, string key) => node.Array(key).Select(AsInt);

    /// <exception cref="JsonException">One of the elements is something else.</exception>
    public static IEnumerable<JsonObject> Objects(this JsonArray array) => array.Select((element, at) => ExpectElement<JsonObject>(element, array, at));

    /// <inheritdoc cref="Objects"/>
    public static IEnumerable<JsonArray> Arrays(this JsonArray array) => array.Select((element, at) => ExpectElement<JsonArray>(element, array, at));

    /// <summary>The value as it was written, texts without their quotes.</summary>
    public static string? AsText(this JsonNode? value) => value is JsonValue ? value.ToString() : null;

    /// <summary>Fractions are cut off.</summary>
    public static int AsInt(this JsonNode? value) => (int)value.AsDouble();

    public static double AsDouble(this JsonNode? value) =>
        double.TryParse(value.AsText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number) ? number : 0;

    private static T Expect<T>(JsonNode found) where T : JsonNode => found as T ?? throw WrongKind<T>(found.ToJsonString(), found.GetPath());

    private static T ExpectElement<T>(JsonNode? element, JsonArray array, int at) where T : JsonNode =>
        Expect<T>(element ?? throw WrongKind<T>("null", $"{array.GetPath()}[{at}]"));

    private static JsonException WrongKind<T>(string found, string path) =>
        new($"The server's answer has {found.Max(40)} at {path}, where {(typeof(T) == typeof(JsonArray) ? "an array" : "an object")} belongs.");
}
