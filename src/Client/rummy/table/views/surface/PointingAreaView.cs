using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Finds out which area of a Contract or tile table the pointer is over.</summary>
[Element]
public class PointingAreaView : Component
{
    public Node meldAreaBox = null!;
    public Node discardBoxPosition = null!;

    /// <summary>True if the point of the canvas lies in the node's rectangle, whatever covers it. A node scaled to nothing holds no point.</summary>
    /// <param name="room">How far beside it the point may lie, in the node's own units.</param>
    public static bool Holds(Node? area, Vector2 point, float room = 0)
    {
        if (area == null)
            return false;
        var own = area.FromCanvas(point);
        return own.X >= -room && own.Y >= -room && own.X <= area.Width + room && own.Y <= area.Height + room;
    }

    public bool IsPointerOverHandArea(PointerEvent eventData) => BaseTableAnimationView.Instance?.OverHandArea(eventData) == true;

    public virtual bool IsPointerOverDeckArea(PointerEvent eventData) => BaseTableAnimationView.Instance?.OverDeckArea(eventData) == true;

    public bool IsPointerOverButtonArea(PointerEvent eventData, TableContentsViewRummy51 tableContentsView) =>
        OverRect(eventData, tableContentsView.ButtonsView.buttonArea);

    public bool IsPointerOverMeldArea(PointerEvent eventData) => OverRect(eventData, meldAreaBox);

    public bool IsPointerOverDiscardArea(PointerEvent eventData) => OverRect(eventData, discardBoxPosition);

    public bool OverRect(PointerEvent eventData, Node? slotRt) => Holds(slotRt, eventData.Position);

    public void DisableDiscardBox() => discardBoxPosition.Scale = Vector2.Zero;

    public void EnableDiscardBox() => discardBoxPosition.Scale = Vector2.One;
}
