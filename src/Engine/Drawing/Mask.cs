using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Cuts its node and all below it to the node's rectangle, to round corners, or to where a picture is opaque.</summary>
[Element]
public sealed class Mask : Clipper
{
    private readonly SKRoundRect shape = new();
    private readonly PictureDraw draw = new();
    private readonly BranchCache cache = new();
    private PictureHold? hold;

    public Mask() => AtEnd(() =>
    {
        shape.Dispose();
        draw.Dispose();
        cache.Dispose();
        hold?.Dispose();
    });

    /// <summary>Radius of the corners; half the height or more makes round ends, and of a square a circle.</summary>
    public float Corner { get; set { field = value; Redraw(); } }

    /// <summary>Cuts the shape out instead: what lies in it is gone, and the pointer reaches through.</summary>
    public bool IsHole { get; set { field = value; Redraw(); } }

    /// <summary>A picture whose opaque parts are the shape. It costs far more than corners. The pointer takes its rectangle.</summary>
    [Names(ContentKind.Picture)]
    public string? Art
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            hold?.Dispose();
            hold = null;
            Redraw();
        }
    }

    /// <summary>What keeps its width at the sides of the picture while the middle stretches.</summary>
    public Margins Margins { get => draw.Parts.Margins; set { draw.Parts.Margins = value; Redraw(); } }

    /// <summary>
    /// Keeps what the mask shows as one image until something in it changes; moving the whole is no change. It pays for many
    /// layers that mostly stand still, and works for pictures and shapes within corners.
    /// </summary>
    public bool IsCached { get; set; }

    internal BranchCache? Cache => IsCached && Art == null && !IsHole ? cache : null;

    internal void DrawAgain() => Redraw();

    private SKRect Area => new(0, 0, Node.CurrentSize.X, Node.CurrentSize.Y);

    protected internal override void Begin(Painter painter)
    {
        var canvas = painter.Canvas;
        if (Art == null || !IsHole)
        {
            var area = PixelGrid.SnapRound(painter.Matrix, Area);
            var corner = Art == null ? CornerIn(area.Size) : 0;
            shape.SetRect(area, corner, corner);
            canvas.ClipRoundRect(shape, IsHole ? SKClipOperation.Difference : SKClipOperation.Intersect, antialias: true);
        }
        if (Art != null)
            canvas.SaveLayer();
    }

    protected internal override void End(Painter painter)
    {
        if (Art == null)
            return;
        hold ??= Host.Pictures.Hold(Art, this);
        draw.Blend = IsHole ? SKBlendMode.DstOut : SKBlendMode.DstIn;
        if (!hold.IsMissing && !draw.Draw(painter, hold, Area, new(1, 1, 1, 1)) && !IsHole)
            painter.Canvas.Clear(SKColors.Transparent);
        painter.Canvas.Restore();
    }

    protected internal override bool Shows(Vector2 point) => IsInside(point) != IsHole;

    private bool IsInside(Vector2 point)
    {
        var half = Node.CurrentSize / 2;
        var corner = Art == null ? CornerIn(new(half.X * 2, half.Y * 2)) : 0;
        var beyond = Vector2.Abs(point - half) - half + new Vector2(corner);
        return beyond.X <= corner && beyond.Y <= corner && Vector2.Max(beyond, Vector2.Zero).LengthSquared() <= corner * corner;
    }

    private float CornerIn(SKSize size) => Math.Clamp(Corner, 0, Math.Min(size.Width, size.Height) / 2);
}
