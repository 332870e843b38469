/*
 * Holds two limits, reads them from text and draws evenly between them. Parse relies on TryParse
 * and throws where that returns false. The provider has no effect, since numbers are read with the
 * invariant culture.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>A number that is drawn anew each time, between two limits. Content files write "5" or "3 8".</summary>
public readonly record struct Varied(float Least, float Most) : IParsable<Varied>
{
    public static implicit operator Varied(float value) => new(value, value);

    public float Draw(Random random) => Least + (Most - Least) * random.NextSingle();

    public static Varied Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var value) ? value : throw new FormatException($"'{text}' is no number or pair of numbers.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out Varied result)
    {
        result = default;
        var parts = text?.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) ?? [];
        // With one number, first and last part are the same: "5" gives 5 to 5, "3 8" gives 3 to 8.
        // Infinity and NaN are refused.
        if (parts.Length is not (1 or 2) || !TryNumber(parts[0], out var least) || !TryNumber(parts[^1], out var most))
            return false;
        result = new(least, most);
        return true;
    }

    private static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
