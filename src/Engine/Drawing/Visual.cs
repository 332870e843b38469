using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A component that shows something in its node's rectangle.</summary>
public abstract class Visual : Component
{
    internal const float PaleOpacity = .45f;
    internal const float PaleGrey = .7f;

    private SKColorF tint = new(1, 1, 1, 1);

    /// <summary>Multiplies what is drawn; parts above 1 brighten it.</summary>
    public SKColorF Tint
    {
        get => tint;
        set
        {
            if (tint == value)
                return;
            tint = value;
            Redraw();
        }
    }

    public float Opacity
    {
        get => tint.Alpha;
        set => Tint = tint.WithAlpha(value);
    }

    /// <summary>Shows that what it belongs to can't be used. It leaves opacity and colours to the game.</summary>
    internal bool IsPale { get; set { field = value; Redraw(); } }

    /// <summary>Whether the pointer finds this node. What lies on top is found first, transparent or not.</summary>
    public bool Touchable { get; set { field = value; Redraw(); } } = true;

    /// <summary>Draws from (0, 0) to the node's size; the canvas already has the node's place.</summary>
    protected internal abstract void Draw(Painter painter);

    /// <summary>Whether a point in the node's own coordinates belongs to it.</summary>
    protected internal virtual bool Holds(Vector2 point)
    {
        var size = Node.CurrentSize;
        return point.X >= 0 && point.Y >= 0 && point.X < size.X && point.Y < size.Y;
    }

    /// <summary>How far the drawing reaches beyond the node's rectangle: shadows, outlines, glow.</summary>
    protected internal virtual float Overflow => 0;
}
