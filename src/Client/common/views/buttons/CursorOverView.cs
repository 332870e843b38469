using Engine;

namespace common;

/// <summary>Shows the hand over something that isn't a button.</summary>
[Element]
public sealed class CursorOverView : Component, IHasCursor
{
    public bool IsActiveExternal { get; set; } = true;

    Cursor IHasCursor.Cursor => IsActiveExternal ? Cursor.Hand : Cursor.Arrow;
}
