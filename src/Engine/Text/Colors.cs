using System.Globalization;
using SkiaSharp;

namespace Engine;

/// <summary>Colours as themes, templates and tags write them. Their parts may go above 1.</summary>
public static class Colors
{
    private static readonly Dictionary<string, SKColorF> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = new(1, 1, 1),
        ["black"] = new(0, 0, 0),
        ["grey"] = new(.5f, .5f, .5f),
        ["red"] = new(1, 0, 0),
        ["green"] = new(0, 1, 0),
        ["blue"] = new(0, 0, 1),
        ["yellow"] = new(1, 1, 0),
        ["orange"] = new(1, .5f, 0),
        ["purple"] = new(.63f, .13f, .94f),
        ["clear"] = new(0, 0, 0, 0),
    };

    /// <summary>#RGB, #RRGGBB, #RRGGBBAA or a name.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out SKColorF color)
    {
        if (text is not ['#', .. var digits])
            return names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);
        color = default;
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        switch (digits.Length)
        {
            case 3: bits = (bits >> 8 & 0xF) * 0x11000000 | (bits >> 4 & 0xF) * 0x110000 | (bits & 0xF) * 0x1100 | 0xFF; break;
            case 6: bits = bits << 8 | 0xFF; break;
            case 8: break;
            default: return false;
        }
        color = new((bits >> 24) / 255f, (bits >> 16 & 0xFF) / 255f, (bits >> 8 & 0xFF) / 255f, (bits & 0xFF) / 255f);
        return true;
    }

    public static SKColorF Mix(SKColorF a, SKColorF b, float share) => new(
        a.Red + (b.Red - a.Red) * share, a.Green + (b.Green - a.Green) * share,
        a.Blue + (b.Blue - a.Blue) * share, a.Alpha + (b.Alpha - a.Alpha) * share);

    public static SKColorF Times(this SKColorF a, SKColorF b) => new(a.Red * b.Red, a.Green * b.Green, a.Blue * b.Blue, a.Alpha * b.Alpha);
}
