using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Counts seconds of real time down to 0 and begins again; it goes on while the window is minimised.</summary>
[Element]
public sealed class Countdown : Component
{
    private double end;

    public double Seconds { get; set; } = 60;
    public Shape Ring { get; set; } = null!;
    public Text Number { get; set; } = null!;
    public SKColorF Plenty { get; set; }
    public SKColorF Half { get; set; }
    public SKColorF Short { get; set; }

    public void Restart() => end = Host.Time.Real + Seconds;

    protected override void OnStarted() => Restart();

    protected override void OnUpdate()
    {
        if (Host.Time.Real >= end)
            Restart();
        var left = end - Host.Time.Real;
        Ring.Arc = (float)(left / Seconds);
        Ring.Stroke = Ring.Arc > .5f ? Plenty : Ring.Arc > .2f ? Half : Short;
        Number.Content = $"{Math.Ceiling(left)}";
    }
}
