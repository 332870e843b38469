using SkiaSharp;

namespace Engine;

internal static class ColorFilters
{
    /// <summary>Takes colour away (0 to 1), then multiplies with the tint; parts above 1 brighten. Null when nothing changes.</summary>
    public static SKColorFilter? Make(SKColorF tint, float grey)
    {
        if (grey == 0 && tint is { Red: 1, Green: 1, Blue: 1 })
            return null;
        var keep = 1 - grey;
        var (r, g, b) = (.2126f * grey, .7152f * grey, .0722f * grey);
        return SKColorFilter.CreateColorMatrix([
            (r + keep) * tint.Red, g * tint.Red, b * tint.Red, 0, 0,
            r * tint.Green, (g + keep) * tint.Green, b * tint.Green, 0, 0,
            r * tint.Blue, g * tint.Blue, (b + keep) * tint.Blue, 0, 0,
            0, 0, 0, 1, 0]);
    }
}
