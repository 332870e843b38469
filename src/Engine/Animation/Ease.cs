using System.Collections.Frozen;
using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>How a way spreads over its time: from the part of the time that has passed to the part of the way that is done.</summary>
public abstract class Ease : IParsable<Ease>
{
    public static Ease Linear { get; } = new Formula(t => t);

    /// <summary>Stays, and jumps at the end.</summary>
    public static Ease Hold { get; } = new Formula(_ => 0);

    public static EaseFamily Sine { get; } = new(t => 1 - MathF.Cos(t * MathF.PI / 2));
    public static EaseFamily Quad { get; } = new(t => t * t);
    public static EaseFamily Cubic { get; } = new(t => t * t * t);
    public static EaseFamily Quart { get; } = new(t => t * t * t * t);
    public static EaseFamily Quint { get; } = new(t => t * t * t * t * t);
    public static EaseFamily Expo { get; } = new(t => (MathF.Pow(2, 10 * t) - 1) / 1023);
    public static EaseFamily Circ { get; } = new(t => 1 - MathF.Sqrt(1 - t * t));

    /// <summary>Takes a run-up, or goes a little too far and comes back.</summary>
    public static EaseFamily Back { get; } = new(t => t * t * (2.70158f * t - 1.70158f));

    public static EaseFamily Elastic { get; } = new(t => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / .3f));
    public static EaseFamily Bounce { get; } = new(t => 1 - Bounced(1 - t));

    public static Ease In => Quad.In;

    /// <summary>What tweens do unless told otherwise.</summary>
    public static Ease Out => Quad.Out;

    public static Ease InOut => Quad.InOut;

    private static readonly FrozenDictionary<string, Ease> Named = Names().ToFrozenDictionary(StringComparer.OrdinalIgnoreCase);

    public abstract float At(float time);

    public static Ease Of(Func<float, float> formula) => new Formula(formula);

    /// <summary>Blinks between start and goal in so many ways; an odd number ends at the goal.</summary>
    public static Ease Flash(int ways) => new Formula(t => t * ways % 2 is var way && way < 1 ? way : 2 - way, ways % 2);

    /// <summary>Goes in so many steps. A slow fade that takes steps too small to see needs far fewer frames.</summary>
    public Ease InSteps(int steps) => new Formula(t => MathF.Round(At(t) * steps) / steps, At(1));

    /// <summary>Swings around the start and comes to rest there.</summary>
    public static Ease Punch(float swings = 2) => new Formula(t => MathF.Sin(t * swings * MathF.Tau) * (1 - t) * (1 - t), 0);

    /// <summary>Reads a name such as "linear", "out" or "back-out", or the keys of a <see cref="Curve"/>.</summary>
    public static Ease Parse(string text, IFormatProvider? provider = null) => TryParse(text, provider, out var ease)
        ? ease
        : throw new FormatException($"'{text}' is no ease. Write the keys of a curve or one of {string.Join(", ", Named.Keys.Order())}.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, [MaybeNullWhen(false)] out Ease result)
    {
        if (text != null && Named.TryGetValue(text.Replace("-", ""), out result))
            return true;
        var isCurve = Curve.TryParse(text, provider, out var curve);
        result = curve;
        return isCurve;
    }

    private static IEnumerable<KeyValuePair<string, Ease>> Names()
    {
        yield return new("linear", Linear);
        yield return new("hold", Hold);
        (string, EaseFamily)[] families =
        [
            ("", Quad), ("sine", Sine), ("quad", Quad), ("cubic", Cubic), ("quart", Quart), ("quint", Quint), ("expo", Expo),
            ("circ", Circ), ("back", Back), ("elastic", Elastic), ("bounce", Bounce),
        ];
        foreach (var (name, family) in families)
        {
            yield return new(name + "in", family.In);
            yield return new(name + "out", family.Out);
            yield return new(name + "inout", family.InOut);
        }
    }

    private static float Bounced(float t)
    {
        const float strength = 7.5625f, part = 1 / 2.75f;
        return t switch
        {
            < part => strength * t * t,
            < 2 * part => strength * (t -= 1.5f * part) * t + .75f,
            < 2.5f * part => strength * (t -= 2.25f * part) * t + .9375f,
            _ => strength * (t -= 2.625f * part) * t + .984375f,
        };
    }

    /// <summary>Its ends are exact, however the formula rounds.</summary>
    internal sealed class Formula(Func<float, float> formula, float end = 1) : Ease
    {
        public override float At(float time) => time <= 0 ? 0 : time >= 1 ? end : formula(time);
    }
}

/// <summary>One kind of ease: slow at the start, at the end, or at both.</summary>
public sealed class EaseFamily
{
    internal EaseFamily(Func<float, float> formula)
    {
        In = Ease.Of(formula);
        Out = Ease.Of(t => 1 - formula(1 - t));
        InOut = Ease.Of(t => t < .5f ? formula(2 * t) / 2 : 1 - formula(2 - 2 * t) / 2);
    }

    public Ease In { get; }
    public Ease Out { get; }
    public Ease InOut { get; }
}
