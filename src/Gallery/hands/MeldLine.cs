using System.Globalization;
using Engine;
using SkiaSharp;

namespace Gallery.hands;

/// <summary>The line over a meld in a hand, from one side of its node to the other, bent as the hand is. What the meld counts can stand on it.</summary>
[Element]
public sealed class MeldLine : Visual
{
    private static readonly SKColorF Shadow = new(0, 0, 0, .35f);

    private readonly SKPaint paint = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, StrokeCap = SKStrokeCap.Round };
    private SKPath? path;

    public MeldLine() => AtEnd(() =>
    {
        paint.Dispose();
        path?.Dispose();
    });

    public SKColorF Color { get; set; }

    /// <summary>Of the circle that the line is a part of; infinite for a straight one.</summary>
    public float Radius { get; set; } = float.PositiveInfinity;

    public Node Pill { get; set; } = null!;

    public Text Points { get; set; } = null!;

    /// <summary>Shows what the meld counts; 0 shows nothing.</summary>
    public void Count(int points)
    {
        Pill.Active = points > 0;
        Points.Content = points.ToString(CultureInfo.InvariantCulture);
    }

    protected override float Overflow => 20;

    protected override void OnResized()
    {
        path?.Dispose();
        path = null;
    }

    protected override void Draw(Painter painter)
    {
        path ??= Bend(Node.Width);
        DrawPath(painter, Shadow, 4);
        DrawPath(painter, Color, 0);
    }

    private SKPath Bend(float width)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(0, 0);
        if (float.IsFinite(Radius))
            builder.ArcTo(Radius, Radius, 0, SKPathArcSize.Small, SKPathDirection.Clockwise, width, 0);
        else
            builder.LineTo(width, 0);
        return builder.Detach();
    }

    private void DrawPath(Painter painter, SKColorF color, float lower)
    {
        painter.Canvas.Translate(0, lower);
        paint.ColorF = color.WithAlpha(color.Alpha * Opacity * painter.Opacity);
        painter.Canvas.DrawPath(path, paint);
        painter.Canvas.Translate(0, -lower);
    }
}
