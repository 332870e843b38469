using System.Numerics;

namespace Engine;

/// <summary>Makes presses, clicks, drags and hovering of what one mouse or the first finger does.</summary>
internal sealed class Pointing(Host host, Input input)
{
    /// <summary>A hand that moves less than this rests in its place.</summary>
    private const float DragDistance = 8;

    /// <summary>Whoever lets go so near his press hasn't changed his mind, even if the button ends between.</summary>
    private const float Slip = 20;

    private const double QuickPress = .3;

    private readonly List<Node?> hovered = [];
    private readonly List<Node?> before = [];
    private readonly LastClick lastClick = new(host);
    private (long Changes, Vector2 Position, bool IsHere) seen = (-1, default, false);
    private bool isHere;

    private bool isDown;
    private long finger;

    /// <summary>Where clicks and drags look for their takers: the press's target, or the node to which the press was handed.</summary>
    private Node? origin;
    private bool mayDrag;

    /// <summary>The press that is down does nothing, because it belongs to an earlier click.</summary>
    private bool isStray;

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

    public bool IsTooSoon(Vector2 point) => lastClick.IsTooSoon(point, host.Display.FindTop(point), host.Time.Real);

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
        isStray = lastClick.IsTooSoon(point, Event.Target, Event.Time);
        (isDown, finger) = (true, by);
        Event.MayClick = mayDrag = !isStray;
        if (isStray)
            return;
        lastClick.Begin(point, Event.Target);
        var isQuick = Event.Target == Event.PressTarget && Event.Time - Event.PressTime <= QuickPress;
        Event.ClickCount = isQuick ? Event.ClickCount + 1 : 1;
        Event.PressPosition = point;
        Event.PressTarget = origin = Event.Target;
        Event.PressTime = Event.Time;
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
        if (!isDown)
            return;
        Event.MayClick = false;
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
        if (input.Send<IWheel>(Event.Target, Event, static (handler, e) => handler.OnWheel(e)) != null)
            lastClick.Forget();
    }

    /// <summary>Finds out what is under the pointer, if it or anything else changed its place.</summary>
    public void Look()
    {
        // The last press is remembered to count clicks, but must not keep a destroyed branch in memory.
        if (!isDown && !Event.PressTarget.IsAlive())
            Event.PressTarget = null;
        lastClick.Clean();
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
            OfferDrag();
        if (Event.Dragged is { } node)
            input.Call<IDrag, PointerEvent>(node, Event, static (handler, e) => handler.OnDrag(e));
    }

    private void OfferDrag()
    {
        Event.Dragged = input.Send<IDrag>(origin, Event, static (handler, e) => handler.OnBeginDrag(e));
        if (Event.Dragged == null)
            return;
        Event.MayClick = mayDrag = false;
        // A button in a list that is being dragged comes up again.
        if (Event.Pressed != Event.Dragged)
            EndPress();
    }

    private void End()
    {
        isDown = false;
        // Stray presses don't prolong the time, or whoever keeps clicking would never get anything that is new under the pointer.
        if (Event.IsDragging)
            lastClick.Forget();
        else if (!isStray)
            lastClick.End(Event.Time);
        Event.IsUsed = false;
        EndPress();
        if (Event.MayClick && EndsOnOrigin())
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

    private bool EndsOnOrigin()
    {
        var clicked = Input.HandlerOf<IClick>(origin);
        if (clicked == null)
            return false;
        // What got its press from another node may well lie under that one.
        if (origin != Event.PressTarget)
            return input.Find(Event.Position).Exists(node => node.IsWithin(clicked));
        return clicked == Input.HandlerOf<IClick>(Event.Target)
            || (Vector2.Distance(Event.Position, Event.PressPosition) < Slip && clicked == Input.HandlerOf<IClick>(host.Display.FindTop(Event.PressPosition)));
    }
}
