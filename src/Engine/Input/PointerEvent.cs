using System.Numerics;

namespace Engine;

public enum PointerButton { Main, Second, Middle }

/// <summary>
/// What the pointer does. The host has one that it keeps up to date, so a handler may look at it later too; the game can
/// make its own to send.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>On the canvas.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>The topmost node there.</summary>
    public Node? Target { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The topmost node at the press.</summary>
    public Node? PressTarget { get; set; }

    /// <summary>When this happened, in the host's real time. After a slow frame that may be long before the step that tells of it.</summary>
    public double Time { get; set; }

    /// <summary>The <see cref="Time"/> of the press.</summary>
    public double PressTime { get; set; }

    /// <summary>The node that took the press and gets its end. Known once it took it; set it later to give the end to another.</summary>
    public Node? Pressed { get; set; }

    /// <summary>The node that took the drag and gets what is left of it. Known once it took it; set it later to give the rest to another.</summary>
    public Node? Dragged { get; set; }

    public bool IsDragging => Dragged != null;

    /// <summary>
    /// True while the release can still make a click of the press. A drag ends that, and so does the loss of the keyboard. A handler that is offered a
    /// drag and passes it on may end it too.
    /// </summary>
    public bool MayClick { get; set; } = true;

    /// <summary>Quick presses of one node, up to this one.</summary>
    public int ClickCount { get; set; }

    /// <summary>Notches of the wheel, to the right and downwards.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>A mark for handlers that see the same press or release after this one. The engine only takes it away when the next one comes.</summary>
    public bool IsUsed { get; set; }

    /// <summary>Leaves a beginning, a click or the wheel to the next node above that takes it, as if this one didn't.</summary>
    public void Pass() => IsPassed = true;

    /// <summary>Gives the event, and what follows from it, to another node or the nearest above that takes it.</summary>
    public void HandTo(Node node) => Heir = node;

    internal bool IsPassed { get; set; }
    internal Node? Heir { get; set; }
}
