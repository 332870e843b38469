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

    private static readonly string[] Types = [Ints, Floats, Texts];

    public static byte[] Write(Dictionary<string, object> values)
    {
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes, new() { Indented = true }))
        {
            json.WriteStartObject();
            foreach (string type in Types)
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

    /// <param name="skipped">Called for what can't be read; one bad value must not cost the others.</param>
    /// <exception cref="JsonException">It is no JSON object.</exception>
    public static Dictionary<string, object> Read(byte[] file, Action<string> skipped)
    {
        // Editors may put a byte order mark in front, which only the stream's parser passes over.
        using var json = JsonDocument.Parse(new MemoryStream(file));
        if (json.RootElement.ValueKind != JsonValueKind.Object)
            throw new JsonException($"The file holds {json.RootElement.ValueKind} instead of an object.");
        var values = new Dictionary<string, object>();
        foreach (string type in Types)
        {
            if (!json.RootElement.TryGetProperty(type, out var group) || group.ValueKind != JsonValueKind.Object)
                continue;
            foreach (var member in group.EnumerateObject())
            {
                string key = type;
                try
                {
                    key = member.Name;
                    values[key] = Read(type, member.Value);
                }
                catch (Exception e) when (e is InvalidOperationException or FormatException)
                {
                    skipped(key);
                }
            }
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
        _ => value.GetString() ?? throw new FormatException("A text is missing."),
    };
}
