using System.Numerics;

namespace Engine;

/// <summary>Makes presses, clicks, drags and hovering of what one mouse or the first finger does.</summary>
internal sealed class Pointing(Host host, Input input)
{
    /// <summary>A hand that moves less than this rests in its place.</summary>
    private const float DragDistance = 8;
    private const double QuickPress = .3;

    /// <summary>Seconds after a click in which one more press at its place belongs to it.</summary>
    private const double DoubleClick = .5;

    private readonly List<Node?> hovered = [];
    private readonly List<Node?> before = [];
    private (long Changes, Vector2 Position, bool IsHere) seen = (-1, default, false);
    private bool isHere;

    private bool isDown;
    private long finger;

    /// <summary>Where clicks and drags look for their takers: the press's target, or the node to which the press was handed.</summary>
    private Node? origin;
    private bool mayClick;
    private bool mayDrag;

    /// <summary>The press that is down does nothing, because it belongs to an earlier click.</summary>
    private bool isStray;

    /// <summary>What the last press that wasn't stray met, and when and where it ended. A drag and the wheel leave a time that is long past.</summary>
    private (Node? Taker, double Time, Vector2 Place) last = (null, double.NegativeInfinity, default);

    public PointerEvent Event { get; } = new();

    public Cursor Cursor
    {
        get
        {
            for (var node = Event.Dragged ?? Event.Target; node != null; node = node.Parent)
            {
                if (Input.Running<IHasCursor>(node) is { } handler)
                    return input.Ask(handler, static handler => handler.Cursor, Cursor.Arrow);
            }
            return Cursor.Arrow;
        }
    }

    public void Move(Vector2 point, long by)
    {
        if (isDown ? by != finger : by != 0)
            return;
        Place(point);
        input.Send<IPointerMove>(Event.Target, Event, static (handler, e) => handler.OnPointerMove(e));
        if (isDown)
            Drag();
    }

    public void Press(Vector2 point, PointerButton button, long by)
    {
        if (isDown || button != PointerButton.Main)
            return;
        Place(point);
        isStray = IsStray();
        (isDown, finger, mayClick, mayDrag) = (true, by, !isStray, !isStray);
        if (isStray)
            return;
        last.Taker = TakerOf(Event.Target);
        var isQuick = Event.Target == Event.PressTarget && host.Time.Real - Event.PressTime <= QuickPress;
        Event.ClickCount = isQuick ? Event.ClickCount + 1 : 1;
        Event.PressPosition = point;
        Event.PressTarget = origin = Event.Target;
        Event.PressTime = host.Time.Real;
        Event.IsUsed = false;
        input.SelectAt(Event.Target);
        Event.Pressed = input.Deliver<IPress>(ref origin, Event, static (handler, e) => handler.OnPointerDown(e));
    }

    public void Release(Vector2 point, PointerButton button, long by)
    {
        if (!isDown || by != finger || button != PointerButton.Main)
            return;
        if (point != Event.Position)
            Move(point, by);
        End();
        if (by != 0)
            Leave();
    }

    /// <summary>The end of the press may never be reported.</summary>
    public void Interrupt()
    {
        mayClick = false;
        if (isDown)
            End();
    }

    public void Leave()
    {
        // A press goes on outside the window.
        if (isDown)
            return;
        isHere = false;
        Look();
    }

    public void Turn(Vector2 notches)
    {
        Event.Wheel = notches;
        // What the player has scrolled under the pointer himself is meant by his next press.
        if (input.Send<IWheel>(Event.Target, Event, static (handler, e) => handler.OnWheel(e)) != null)
            last.Time = double.NegativeInfinity;
    }

    /// <summary>Finds out what is under the pointer, if it or anything else changed its place.</summary>
    public void Look()
    {
        // The last press is remembered to count clicks, but must not keep a destroyed branch in memory.
        if (!isDown && !Event.PressTarget.IsAlive())
            Event.PressTarget = null;
        if (!last.Taker.IsAlive())
            last.Taker = null;
        if (seen == (host.Display.Changes, Event.Position, isHere))
            return;
        Event.Target = isHere ? host.Display.FindTop(Event.Position) : null;
        seen = (host.Display.Changes, Event.Position, isHere);
        Hover();
    }

    /// <summary>What was switched off is no longer under the pointer, should it come back at once.</summary>
    public void Forget()
    {
        for (var i = 0; i < hovered.Count; i++)
        {
            if (hovered[i] is { IsActive: false })
                hovered[i] = null;
        }
    }

    private void Place(Vector2 point)
    {
        Event.Delta = isHere ? point - Event.Position : Vector2.Zero;
        Event.Position = point;
        isHere = true;
        Look();
    }

    private void Hover()
    {
        before.AddRange(hovered);
        hovered.Clear();
        for (var node = Event.Target; node != null; node = node.Parent)
            hovered.Add(node);
        for (var i = 0; i < before.Count; i++)
        {
            if (before[i] is { } node && !hovered.Contains(node))
                input.Call<IHover, PointerEvent>(node, Event, static (handler, e) => handler.OnPointerExit(e));
        }
        for (var i = hovered.Count - 1; i >= 0; i--)
        {
            if (hovered[i] is { } node && !before.Contains(node))
                input.Call<IHover, PointerEvent>(node, Event, static (handler, e) => handler.OnPointerEnter(e));
        }
        before.Clear();
    }

    private void Drag()
    {
        if (mayDrag && Vector2.Distance(Event.Position, Event.PressPosition) >= DragDistance)
            BeginDrag();
        if (Event.Dragged is { } node)
            input.Call<IDrag, PointerEvent>(node, Event, static (handler, e) => handler.OnDrag(e));
    }

    private void BeginDrag()
    {
        mayDrag = false;
        Event.Dragged = input.Send<IDrag>(origin, Event, static (handler, e) => handler.OnBeginDrag(e));
        if (Event.Dragged == null)
            return;
        mayClick = false;
        // A button in a list that is being dragged comes up again.
        if (Event.Pressed != Event.Dragged)
            EndPress();
    }

    private void End()
    {
        isDown = false;
        // Stray presses don't prolong the time, or whoever keeps clicking would never get anything that is new under the pointer.
        if (!isStray)
        {
            last.Time = Event.IsDragging ? double.NegativeInfinity : host.Time.Real;
            last.Place = Event.Position;
        }
        Event.IsUsed = false;
        EndPress();
        if (mayClick && IsOverOrigin())
            input.Send<IClick>(origin, Event, static (handler, e) => handler.OnPointerClick(e));
        if (Event.Dragged is { } node)
            input.Call<IDrag, PointerEvent>(node, Event, static (handler, e) => handler.OnEndDrag(e));
        Event.Dragged = null;
        origin = null;
    }

    private void EndPress()
    {
        if (Event.Pressed is { } node)
            input.Call<IPress, PointerEvent>(node, Event, static (handler, e) => handler.OnPointerUp(e));
        Event.Pressed = null;
    }

    /// <summary>The second click of a double click is only for what got the first, not for what that opened or uncovered.</summary>
    private bool IsStray()
    {
        if (host.Time.Real - last.Time > DoubleClick || Vector2.Distance(Event.Position, last.Place) >= DragDistance)
            return false;
        return last.Taker == null ? TakerOf(Event.Target) != null : Event.Target?.IsWithin(last.Taker) != true;
    }

    private static Node? TakerOf(Node? node)
    {
        while (node != null && Input.Running<IPress>(node) == null && Input.Running<IClick>(node) == null && Input.Running<IDrag>(node) == null)
            node = node.Parent;
        return node;
    }

    private bool IsOverOrigin()
    {
        var clicked = Input.HandlerOf<IClick>(origin);
        // What got its press from another node may well lie under that one.
        return origin == Event.PressTarget
            ? clicked == Input.HandlerOf<IClick>(Event.Target)
            : clicked != null && input.Find(Event.Position).Exists(node => node.IsWithin(clicked));
    }
}
