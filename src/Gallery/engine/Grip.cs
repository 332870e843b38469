using Engine;

namespace Gallery;

/// <summary>Changes the width of what it hangs on, whose other side stays.</summary>
[Element]
public sealed class Grip : Component, IDrag, IHasCursor
{
    private float width;

    public float Least { get; set; } = 300;
    public float Most { get; set; } = 1000;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    void IDrag.OnBeginDrag(PointerEvent e) => width = Node.Parent!.Width;

    void IDrag.OnDrag(PointerEvent e) => Node.Parent!.Width = Math.Clamp(width + e.PressPosition.X - e.Position.X, Least, Most);
}
