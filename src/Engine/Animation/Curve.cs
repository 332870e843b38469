using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>
/// A point of a <see cref="Curve"/>. The way to it follows <paramref name="Ease"/> if that is set, else the slopes (change of value
/// per second) after the key before and before this one.
/// </summary>
public readonly record struct Key(float Time, float Value, float SlopeBefore = 0, float SlopeAfter = 0, Ease? Ease = null);

/// <summary>A value that changes over time through keys: for clips, for code that reads it, and as an ease of one's own.</summary>
public sealed class Curve : Ease, IParsable<Curve>
{
    private readonly Key[] keys;

    public Curve(params IEnumerable<Key> keys)
    {
        this.keys = keys.OrderBy(key => key.Time).ToArray();
        if (this.keys.Length == 0)
            throw new ArgumentException("A curve needs at least one key.");
    }

    public IReadOnlyList<Key> Keys => keys;

    /// <summary>The time of the last key.</summary>
    public float Length => keys[^1].Time;

    /// <summary>Runs smoothly through the keys.</summary>
    public static Curve Smooth(params (float Time, float Value)[] keys) => new(keys.Select((key, i) =>
    {
        var (before, after) = (keys[Math.Max(0, i - 1)], keys[Math.Min(keys.Length - 1, i + 1)]);
        var slope = after.Time > before.Time ? (after.Value - before.Value) / (after.Time - before.Time) : 0;
        return new Key(key.Time, key.Value, slope, slope);
    }));

    /// <summary>Reads keys as content files write them, each a time, a value and the ease that leads there: "0 0, 0.2 1.1 sine-out, 0.3 1".</summary>
    public static new Curve Parse(string text, IFormatProvider? provider = null) => TryParse(text, provider, out var curve)
        ? curve
        : throw new FormatException($"'{text}' is no curve. Write keys such as '0 0, 0.2 1.1 out': time, value and, if wanted, the ease that leads there.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, [MaybeNullWhen(false)] out Curve result)
    {
        result = null;
        var keys = new List<Key>();
        foreach (var part in text?.Split(',') ?? [])
        {
            var words = part.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            var ease = Out;
            if (words.Length is < 2 or > 3 || !TryNumber(words[0], out var time) || !TryNumber(words[1], out var value)
                || (words.Length == 3 && !TryParse(words[2], provider, out ease)))
                return false;
            keys.Add(new(time, value, Ease: ease));
        }
        if (keys.Count > 0)
            result = new(keys);
        return keys.Count > 0;
    }

    private static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    /// <summary>The value of the last key passed, for what can't be half way.</summary>
    public float Held(float time)
    {
        var last = 0;
        while (last + 1 < keys.Length && keys[last + 1].Time <= time)
            last++;
        return keys[last].Value;
    }

    /// <summary>Before the first key and after the last one it keeps their values.</summary>
    public override float At(float time)
    {
        if (time >= Length)
            return keys[^1].Value;
        var next = 0;
        while (keys[next].Time <= time)
            next++;
        if (next == 0)
            return keys[0].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        var span = to.Time - from.Time;
        var t = (time - from.Time) / span;
        if (to.Ease != null)
            return from.Value + (to.Value - from.Value) * to.Ease.At(t);
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * span * from.SlopeAfter
            + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * span * to.SlopeBefore;
    }
}
