using Engine;
using SkiaSharp;

namespace rummy;

/// <summary>A countdown drawn as a ring that shrinks and changes its colour as the time runs out.</summary>
[Element]
public sealed class TimeRing : Component
{
    public Shape Ring { get; set; } = null!;

    /// <summary>An optional glow behind the ring, tinted with the ring's colour.</summary>
    public Shape? Glow { get; set; }

    /// <summary>An optional label with the remaining seconds.</summary>
    public Text? Number { get; set; }

    /// <summary>An optional plate behind the label, outlined in the ring's colour.</summary>
    public Shape? Plate { get; set; }

    /// <summary>The colour while more than half of the time is left.</summary>
    public SKColorF Plenty { get; set; }

    /// <summary>The colour while more than a fifth of the time is left.</summary>
    public SKColorF Half { get; set; }

    /// <summary>The colour of the last fifth.</summary>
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

    /// <summary>The length of the whole countdown.</summary>
    public float Seconds { get; set { field = value; Show(); } } = 25;

    /// <summary>Starts counting down from <see cref="Left"/>, in real time.</summary>
    public Tween Run() => this.Animate(() => Left, left => Left = left, 0, Left * Seconds, Ease.Linear).On(Clock.Real);

    protected override void OnCreated() => Show();

    private void Show()
    {
        // A template may set Left or Seconds before it has bound the ring.
        if (Ring == null)
            return;
        Ring.Arc = Left;
        Ring.Stroke = Left switch
        {
            > .5f => Plenty,
            > .2f => Half,
            _ => Little,
        };
        Glow?.Tint = Ring.Stroke.WithAlpha(Glow.Opacity);
        Plate?.Stroke = Ring.Stroke;
        // The small subtraction keeps a rounding error from showing one second too many.
        Number?.Content = $"{(int)Math.Ceiling(Left * Seconds - .001f)}";
    }
}
