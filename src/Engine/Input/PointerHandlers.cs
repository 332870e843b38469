namespace Engine;

// A component takes part in a gesture by implementing its interface. Each event goes to the topmost node under the
// pointer, or to the nearest one above it in the tree with a running component that takes this gesture.

/// <summary>The pointer is over the node, or over one below it.</summary>
public interface IHover
{
    void OnPointerEnter(PointerEvent e) { }
    void OnPointerExit(PointerEvent e) { }
}

public interface IPointerMove
{
    void OnPointerMove(PointerEvent e);
}

public interface IPress
{
    void OnPointerDown(PointerEvent e) { }

    /// <summary>Comes to whoever took the press, wherever the pointer is by then.</summary>
    void OnPointerUp(PointerEvent e) { }
}

/// <summary>Pressed and released on the same node, without a drag between.</summary>
public interface IClick
{
    void OnPointerClick(PointerEvent e);
}

/// <summary>The pointer went some way while pressed. Whoever takes the beginning gets the rest.</summary>
public interface IDrag
{
    /// <summary>Comes with each move until somebody takes the drag, so a handler can pass it on while it isn't yet what it waits for.</summary>
    void OnBeginDrag(PointerEvent e) { }

    void OnDrag(PointerEvent e) { }
    void OnEndDrag(PointerEvent e) { }
}

public interface IWheel
{
    void OnWheel(PointerEvent e);
}

public enum Cursor { Arrow, Hand, Text }

/// <summary>Says what the pointer looks like over the node.</summary>
public interface IHasCursor
{
    Cursor Cursor { get; }
}

/// <summary>
/// The node holds things that move up when one of them goes, such as a hand of cards. After a click on one of them, the others take the next press at once.
/// </summary>
public interface IMovesUp;
