/*
 * Draws an inner host on a surface of its own and copies that to the node's place on the canvas.
 * Pointer events go the other way, with positions converted to the inner root's units. Subclasses
 * supply the host through Inner; while it is null, nothing is drawn and no input is passed on. The
 * surface is kept between frames and disposed of when the view ends.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Shows another host in the rectangle of its node, and hands on what the pointer does there. Somebody else lets its time pass.</summary>
public abstract class HostView : Visual, IPointerMove, IHover, IPress, IDrag, IWheel, IHasCursor
{
    private SKSurface? surface;

    protected HostView() => AtEnd(() => surface?.Dispose());

    public bool IsHovered { get; private set; }

    /// <summary>Behind what the host draws.</summary>
    protected SKColor Ground { get; init; } = SKColors.Black;

    protected abstract HeadlessHost? Inner { get; }

    Cursor IHasCursor.Cursor => Inner?.Input.Cursor ?? Cursor.Arrow;

    protected SKRectI Pixels
    {
        // Canvas units times density, rounded: edges at 10 and 110 with a density of 1.5 become 15
        // and 165, so 150 pixels.
        get
        {
            var bounds = Node.CanvasBounds;
            return SKRectI.Round(new(bounds.Left * Host.Density, bounds.Top * Host.Density, bounds.Right * Host.Density, bounds.Bottom * Host.Density));
        }
    }

    protected override void Draw(Painter painter)
    {
        var place = Pixels;
        if (Inner == null || place.Width <= 0 || place.Height <= 0)
            return;
        // Only a new size needs a new surface; a node that just moves keeps the old one.
        if (surface == null || surface.Canvas.DeviceClipBounds.Size != place.Size)
        {
            surface?.Dispose();
            var form = new SKImageInfo(place.Width, place.Height);
            surface = painter.Gpu == null ? SKSurface.Create(form) : SKSurface.Create(painter.Gpu, true, form);
        }
        // Under a headless host, draws again as long as FinishLoading returns true, so that the
        // picture shows what was still loading. Other hosts get a single pass.
        do
        {
            surface.Canvas.Clear(Ground);
            Inner.Draw(surface.Canvas);
        }
        while (Host is HeadlessHost && Inner.Pictures.FinishLoading());
        // The place is in device pixels already; the painter's own matrix would transform it
        // again.
        painter.Canvas.SetMatrix(SKMatrix.Identity);
        painter.Canvas.DrawSurface(surface, place.Left, place.Top);
    }

    void IPointerMove.OnPointerMove(PointerEvent e) => Inner?.Input.PointerMoved(Inside(e));

    void IDrag.OnDrag(PointerEvent e) => Inner?.Input.PointerMoved(Inside(e));

    void IPress.OnPointerDown(PointerEvent e) => Inner?.Input.PointerPressed(Inside(e));

    void IPress.OnPointerUp(PointerEvent e) => Inner?.Input.PointerReleased(Inside(e));

    void IHover.OnPointerEnter(PointerEvent e) => IsHovered = true;

    void IHover.OnPointerExit(PointerEvent e)
    {
        IsHovered = false;
        Inner?.Input.PointerLeft();
    }

    void IWheel.OnWheel(PointerEvent e) => Inner?.Input.WheelTurned(e.Wheel);

    /// <summary>
    /// The share of the node's size, times the inner root's size: 50 of 200 across, in a root 1920
    /// wide, gives 480. Inner can't be null here, since the callers' "?." skips the argument too.
    /// </summary>
    private Vector2 Inside(PointerEvent e) => Node.FromCanvas(e.Position) / Node.Size * Inner!.Root.Size;
}
