using Engine;
using SkiaSharp;

namespace rummy;

/// <summary>Shows how much of a time is left, in colours that say how much that is.</summary>
[Element]
public sealed class TimeRing : Component
{
    public Shape Ring { get; set; } = null!;

    /// <summary>Takes the ring's colour.</summary>
    public Shape? Glow { get; set; }

    /// <summary>Counts the seconds.</summary>
    public Text? Number { get; set; }

    /// <summary>The number's plate, whose edge takes the ring's colour.</summary>
    public Shape? Plate { get; set; }

    /// <summary>More than half is left.</summary>
    public SKColorF Plenty { get; set; }

    /// <summary>More than a fifth is left.</summary>
    public SKColorF Half { get; set; }

    public SKColorF Little { get; set; }

    /// <summary>From 1 down to 0.</summary>
    public float Left
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            Show();
        }
    } = 1;

    /// <summary>How long the whole time is.</summary>
    public float Seconds { get; set { field = value; Show(); } } = 25;

    /// <summary>Lets the time run out from what is left.</summary>
    public Tween Run() => this.Animate(() => Left, left => Left = left, 0, Left * Seconds, Ease.Linear).On(Clock.Real);

    protected override void OnCreated() => Show();

    private void Show()
    {
        if (Ring == null)
            return;
        Ring.Arc = Left;
        Ring.Stroke = Left > .5f ? Plenty : Left > .2f ? Half : Little;
        Glow?.Tint = Ring.Stroke.WithAlpha(Glow.Opacity);
        Plate?.Stroke = Ring.Stroke;
        Number?.Content = $"{(int)Math.Ceiling(Left * Seconds - .001f)}";
    }
}
