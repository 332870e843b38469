using Engine;
using SkiaSharp;

namespace rummy;

/// <summary>A countdown drawn as a ring that shrinks, and goes from green through yellow to red as the time runs out.</summary>
[Element]
public sealed class TimeRing : Component
{
    // The shares of the time at which the ring has each of its colours pure.
    private const float PlentyLeft = .67f;
    private const float HalfLeft = .46f;
    private const float LittleLeft = .33f;

    public Shape Ring { get; set; } = null!;

    /// <summary>An optional glow behind the ring, tinted with the ring's colour.</summary>
    public Shape? Glow { get; set; }

    public SKColorF Plenty { get; set; }

    public SKColorF Half { get; set; }

    public SKColorF Little { get; set; }

    /// <summary>The remaining share of the time, from 1 down to 0.</summary>
    public float Left
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            Show();
        }
    } = 1;

    protected override void OnCreated() => Show();

    private SKColorF Blend(SKColorF low, float lowAt, SKColorF high, float highAt)
    {
        var part = Math.Clamp((Left - lowAt) / (highAt - lowAt), 0, 1);
        return new(float.Lerp(low.Red, high.Red, part), float.Lerp(low.Green, high.Green, part), float.Lerp(low.Blue, high.Blue, part));
    }

    private void Show()
    {
        // A template may set Left before it has bound the ring.
        if (Ring == null)
            return;
        Ring.Arc = Left;
        Ring.Stroke = Left >= HalfLeft ? Blend(Half, HalfLeft, Plenty, PlentyLeft) : Blend(Little, LittleLeft, Half, HalfLeft);
        Glow?.Tint = Ring.Stroke.WithAlpha(Glow.Opacity);
    }
}
