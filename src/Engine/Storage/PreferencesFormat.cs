using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>
/// The preferences as JSON, one object for each type of value. Written by hand: the start waits for this file, and a
/// serializer takes five times as long for it.
/// </summary>
internal static class PreferencesFormat
{
    private const string Ints = "ints", Floats = "floats", Texts = "texts";

    public static byte[] Write(Dictionary<string, object> values)
    {
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes, new() { Indented = true }))
        {
            json.WriteStartObject();
            foreach (string type in new[] { Ints, Floats, Texts })
            {
                json.WriteStartObject(type);
                foreach (var (key, value) in values.Where(v => TypeOf(v.Value) == type))
                    Write(json, key, value);
                json.WriteEndObject();
            }
            json.WriteEndObject();
        }
        return bytes.ToArray();
    }

    /// <exception cref="JsonException">It isn't such a file.</exception>
    public static Dictionary<string, object> Read(byte[] file)
    {
        using var json = JsonDocument.Parse(file);
        var values = new Dictionary<string, object>();
        try
        {
            foreach (var type in json.RootElement.EnumerateObject())
            {
                foreach (var value in type.Value.EnumerateObject())
                    values[value.Name] = Read(type.Name, value.Value);
            }
        }
        catch (Exception e) when (e is InvalidOperationException or FormatException)
        {
            throw new JsonException(e.Message, e);
        }
        return values;
    }

    private static string TypeOf(object value) => value switch { int => Ints, float => Floats, _ => Texts };

    private static void Write(Utf8JsonWriter json, string key, object value)
    {
        if (value is int number)
            json.WriteNumber(key, number);
        else
            json.WriteString(key, Convert.ToString(value, CultureInfo.InvariantCulture));
    }

    private static object Read(string type, JsonElement value) => type switch
    {
        Ints => value.GetInt32(),
        // Kept as text, since JSON has no word for infinity.
        Floats => float.Parse(value.GetString() ?? "", CultureInfo.InvariantCulture),
        Texts => value.GetString() ?? throw new FormatException("A text is missing."),
        _ => throw new FormatException($"'{type}' is no type of preference."),
    };
}
