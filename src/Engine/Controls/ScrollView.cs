using System.Numerics;

namespace Engine;

/// <summary>
/// Shows a part of something larger, which is moved by dragging, flicking, the wheel and keys. Positions count from where
/// reading begins: from the top, and from the left or, in right-to-left languages, from the right.
/// </summary>
[Element]
public sealed class ScrollView : Component, IPress, IDrag, IWheel, IKeys
{
    private const float Notch = 120;
    private const float Friction = 2.5f;
    private const float Glide = 16;
    private const float Spring = 14;

    /// <summary>Whoever moves so far across a list wanted to move it, not to choose what he has pressed.</summary>
    private const float LongestSlip = 20;

    /// <summary>Units a second; slower things stand, and a press on faster ones only stops them.</summary>
    private const float Slowest = 20, Stoppable = 150;

    private Vector2 offset, before, speed;
    private Vector2? goal;
    private Vector2 finger, pulled;
    private bool isDragged;
    private Node? shield;

    /// <summary>Tells the new <see cref="Position"/>, whatever changed it.</summary>
    public event Action<Vector2>? Scrolled;

    /// <summary>What is moved; it hangs on the view's corner.</summary>
    public Node Content { get; set; } = null!;

    public bool Vertical { get; set; } = true;
    public bool Horizontal { get; set; }

    /// <summary>From 0 at the beginning to 1 at the end. Setting it takes effect at once.</summary>
    public Vector2 Position
    {
        get => Range is var range ? new(range.X > 0 ? offset.X / range.X : 0, range.Y > 0 ? offset.Y / range.Y : 0) : default;
        set
        {
            Stop();
            Place(Clamp(value * Range));
        }
    }

    /// <summary>How much of the content is seen, from 0 to 1.</summary>
    public Vector2 SeenPart => Vector2.Min(Vector2.One, Node.Size / Vector2.Max(Vector2.One, Content.Size));

    /// <summary>How far the content can be moved.</summary>
    private Vector2 Range => Vector2.Max(Vector2.Zero, Content.Size - Node.Size) * new Vector2(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    private Vector2 Direction => new(Host.RightToLeft ? -1 : 1, 1);

    /// <summary>Moves on by so many units, gliding.</summary>
    public void ScrollBy(Vector2 way)
    {
        speed = Vector2.Zero;
        goal = Clamp((goal ?? offset) + way);
    }

    /// <summary>Brings a node of the content into sight, with some room around it.</summary>
    public void Show(Node node, bool atOnce = false, float margin = 24)
    {
        Host.Layout.Settle();
        // Not by way of the canvas, on which a popup that is just coming in has no size yet.
        var toView = node.LocalMatrix;
        for (var above = node.Parent!; above != Node; above = above.Parent!)
            toView *= above.LocalMatrix;
        var from = Vector2.Transform(Vector2.Zero, toView);
        var to = Vector2.Transform(node.Size, toView);
        if (Host.RightToLeft)
            (from.X, to.X) = (Node.Width - to.X, Node.Width - from.X);
        var needed = Vector2.Min(from - new Vector2(margin), Vector2.Max(Vector2.Zero, to + new Vector2(margin) - Node.Size));
        ScrollBy(needed);
        if (atOnce)
            Finish();
    }

    /// <summary>Ends all movement where it is.</summary>
    public void Stop()
    {
        speed = Vector2.Zero;
        goal = null;
    }

    protected internal override void OnDisabled()
    {
        isDragged = false;
        Stop();
        Place(Clamp(offset));
    }

    protected internal override void OnUpdate()
    {
        var elapsed = (float)Math.Min(Host.Time.RealStep, Time.LongestStep);
        if (elapsed <= 0)
            return;
        if (isDragged)
            speed = Vector2.Lerp(speed, (offset - before) / elapsed, .4f);
        else if (goal is { } there)
            GlideTo(there, elapsed);
        else
            Coast(elapsed);
        before = offset;
        var isFast = !isDragged && speed.Length() > Stoppable;
        if (isFast && shield == null)
            shield = new Node(Node, "Shield", node => { node.Fill(); node.Add<TouchArea>(); });
        shield?.Active = isFast;
    }

    void IPress.OnPointerDown(PointerEvent e) => Stop();

    void IDrag.OnBeginDrag(PointerEvent e)
    {
        var way = Vector2.Abs(e.Position - e.PressPosition);
        if ((way.X > way.Y ? Range.X : Range.Y) == 0)
        {
            e.MayClick &= Range == Vector2.Zero || way.Length() < LongestSlip;
            e.Pass();
            return;
        }
        Stop();
        isDragged = true;
        finger = Node.FromCanvas(e.Position);
        pulled = offset;
    }

    void IDrag.OnDrag(PointerEvent e)
    {
        if (!isDragged)
            return;
        var now = Node.FromCanvas(e.Position);
        pulled -= (now - finger) * Direction;
        finger = now;
        var inside = Clamp(pulled);
        // Beyond its ends it gives way, but less and less willingly.
        var beyond = (pulled - inside) * new Vector2(Range.X > 0 ? 1 : 0, Range.Y > 0 ? 1 : 0);
        Place(inside + beyond / (Vector2.One * 2 + Vector2.Abs(beyond) / 150));
    }

    void IDrag.OnEndDrag(PointerEvent e)
    {
        isDragged = false;
        // The wheel may have been turned meanwhile, but the list stays where it was dragged.
        goal = null;
    }

    void IWheel.OnWheel(PointerEvent e)
    {
        var turn = e.Wheel * Direction;
        if (Range.Y == 0 && turn.X == 0)
            turn = new(turn.Y, 0);
        if (!Move(turn * Notch))
            e.Pass();
    }

    bool IKeys.OnKeyDown(KeyPress key)
    {
        var page = Node.Size * .9f;
        var way = key.Key switch
        {
            KeyCode.Up => -Notch,
            KeyCode.Down => Notch,
            KeyCode.PageUp => -page.Y,
            KeyCode.PageDown => page.Y,
            KeyCode.Home => -Range.Y,
            KeyCode.End => Range.Y,
            _ => 0,
        };
        return way != 0 && Move(new(0, way));
    }

    /// <summary>False if there is nothing more in this direction.</summary>
    private bool Move(Vector2 way)
    {
        var from = goal ?? offset;
        if (Clamp(from + way) == from)
            return false;
        ScrollBy(way);
        return true;
    }

    private void GlideTo(Vector2 there, float elapsed)
    {
        Place(Vector2.Lerp(offset, there, 1 - MathF.Exp(-Glide * elapsed)));
        if (Vector2.Distance(offset, there) < 1)
            Finish();
    }

    private void Finish()
    {
        if (goal is { } there)
            Place(there);
        goal = null;
    }

    /// <summary>Goes on by itself, ever slower, and comes back from beyond the ends.</summary>
    private void Coast(float elapsed)
    {
        var next = offset + speed * elapsed;
        var inside = Clamp(next);
        speed *= MathF.Exp(-(next == inside ? Friction : Spring) * elapsed);
        if (speed.Length() < Slowest)
            speed = Vector2.Zero;
        if (next != inside)
            next = Vector2.Distance(next, inside) < 1 ? inside : Vector2.Lerp(next, inside, 1 - MathF.Exp(-Spring * elapsed));
        Place(next);
    }

    private Vector2 Clamp(Vector2 wanted) => Vector2.Clamp(wanted, Vector2.Zero, Range);

    private void Place(Vector2 next)
    {
        var start = Host.RightToLeft && Horizontal ? Node.Width - Content.Width : 0;
        var at = new Vector2(start, 0) - next * Direction;
        if (Horizontal)
            Content.X = at.X;
        if (Vertical)
            Content.Y = at.Y;
        if (next == offset)
            return;
        offset = next;
        Host.Raise(Scrolled, Position);
    }
}
