using Engine;

namespace common;

/// <summary>Tells of a press as soon as it begins.</summary>
[Element]
public sealed class PointerDownHandler : Component, IPress
{
    public event Action? OnPress;

    void IPress.OnPointerDown(PointerEvent e) => Host.Raise(OnPress);
}

/// <summary>Tells of a press when it ends on its node, and while it is drawn over the screen.</summary>
[Element]
public sealed class PointerUpHandler : Component, IPress, IDrag
{
    public event Action? OnUp;
    public event Action? OnDragEvent;

    // Who pulls the pointer away has changed his mind, and who turns to another window hasn't let go at all.
    void IPress.OnPointerUp(PointerEvent e)
    {
        if (e.MayClick && e.Target?.IsWithin(Node) == true)
            Host.Raise(OnUp);
    }

    void IDrag.OnBeginDrag(PointerEvent e)
    {
        if (OnDragEvent == null)
            e.Pass();
    }

    void IDrag.OnDrag(PointerEvent e) => Host.Raise(OnDragEvent);
}
