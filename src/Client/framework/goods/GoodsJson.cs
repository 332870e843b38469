using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Velmora.Bits.Goods.Parsing;

/// <summary>
/// Reads the members of a goods item strictly, because a prize that is read wrongly would be credited wrongly. A missing number
/// is 0 and a number may come as text, but one that is too wide or no number at all raises a <see cref="JsonException"/>.
/// </summary>
internal static class GoodsJson
{
    public static string Code(this JsonObject item) => item.RequiredText("gTe");

    public static string RequiredText(this JsonObject item, string key) => item.TryGetPropertyValue(key, out var value)
        ? value?.ToString() ?? ""
        : throw new JsonException($"The goods item {item.ToJsonString()} lacks '{key}'.");

    public static string? OptionalText(this JsonObject item, string key) => item[key]?.ToString();

    public static IEnumerable<string> Texts(this JsonObject item, string key) => (item[key] as JsonArray ?? []).Select(element => element?.ToString() ?? "");

    public static int StrictInt(this JsonObject item, string key) => (int)item.Number(key, int.MinValue, int.MaxValue);

    public static long StrictLong(this JsonObject item, string key) => (long)item.Number(key, long.MinValue, long.MaxValue);

    public static double StrictDouble(this JsonObject item, string key) => (double)item.Number(key, long.MinValue, long.MaxValue);

    // A decimal holds every 64-bit number exactly, which a double doesn't.
    private static decimal Number(this JsonObject item, string key, long least, long most)
    {
        if (item[key] is not { } value)
            return 0;
        if (decimal.TryParse(value.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && number >= least && number <= most)
            return number;
        throw new JsonException($"The goods item has {value.ToJsonString()} under '{key}', where a number from {least} to {most} belongs.");
    }
}
