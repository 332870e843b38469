/*
 * Shows m_over_object only while the pointer is over the node, starting from hidden, and gives the
 * node the hand cursor.
 */
using Engine;

namespace common;

/// <summary>Lights up a tab under the pointer.</summary>
[Element]
public sealed class ButtonsOverViewTabs : Component, IHover, IHasCursor
{
    public Node m_over_object = null!;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    protected override void OnCreated() => m_over_object.Active = false;

    void IHover.OnPointerEnter(PointerEvent e) => m_over_object.Active = true;

    void IHover.OnPointerExit(PointerEvent e) => m_over_object.Active = false;
}
