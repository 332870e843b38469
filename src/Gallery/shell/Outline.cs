/*
 * Marks the node that NodeList points to. OnLateUpdate compares List.Pointed with the node it
 * knows and asks for a redraw when they differ; Draw then carries the node's corners from the
 * scene's canvas over to this visual and puts a label by them.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Draws the bounds of the node that the list points to over the scene, and says its name and size.</summary>
[Element]
public sealed class Outline : Visual
{
    private readonly SKFont font = new(Fonts.Face(Fonts.Standard, 600), 24) { Subpixel = true };
    private readonly SKPaint line = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 3 };
    private readonly SKPaint fill = new() { IsAntialias = true };
    private Node? pointed;

    public Outline()
    {
        // It lies over the scene and must not catch the pointer meant for it.
        Touchable = false;
        AtEnd(() =>
        {
            font.Dispose();
            line.Dispose();
            fill.Dispose();
        });
    }

    public NodeList List { get; set; } = null!;
    public SKColorF Color { get; set; }
    public SKColorF Plate { get; set; }

    protected override void OnLateUpdate()
    {
        if (pointed == List.Pointed)
            return;
        pointed = List.Pointed;
        Redraw();
    }

    protected override void Draw(Painter painter)
    {
        if (pointed is not { IsActive: true } node)
            return;
        // A canvas 1920 wide that is shown 960 wide gives .5.
        var scale = Node.Width / node.Host.Root.Width;
        var size = node.Size;
        // Each corner is converted by itself, so a turned node gets a turned outline.
        Vector2[] ends = [new(0, 0), new(size.X, 0), size, new(0, size.Y)];
        var corners = ends.Select(end => node.ToCanvas(end) * scale).Select(corner => new SKPoint(corner.X, corner.Y)).ToArray();
        line.ColorF = Color;
        for (var i = 0; i < corners.Length; i++)
            painter.Canvas.DrawLine(corners[i], corners[(i + 1) % corners.Length], line);
        var label = $"{node.Name}   {size.X:0.#} × {size.Y:0.#}";
        var width = font.MeasureText(label) + 24;
        // The inner Max matters when the label is wider than the view: Math.Clamp throws if its
        // upper bound is below the lower.
        var x = Math.Clamp(corners.Min(corner => corner.X), 0, Math.Max(0, Node.Width - width));
        var y = Math.Clamp(corners.Min(corner => corner.Y) - 44, 0, Node.Height - 40);
        fill.ColorF = Plate;
        painter.Canvas.DrawRoundRect(x, y, width, 38, 10, 10, fill);
        fill.ColorF = Color;
        painter.Canvas.DrawText(label, x + 12, y + 28, SKTextAlign.Left, font, fill);
    }
}
