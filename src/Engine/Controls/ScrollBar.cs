using System.Numerics;

namespace Engine;

/// <summary>Shows which part of something is seen, and moves it. It is gone while all is seen.</summary>
[Element]
public sealed class ScrollBar : Component, IPress, IDrag
{
    private const float ShortestKnob = 64;

    private float position;
    private float grip;

    /// <summary>Another part is seen, whatever changed it.</summary>
    public event Action<float>? Changed;

    /// <summary>What the bar belongs to, by itself the view around it. Without any the game sets position and part.</summary>
    public ScrollView? Of { get; set; }

    public bool Horizontal { get; set; }

    public Node? Knob { get; set; }

    /// <summary>From 0 at the beginning to 1 at the end.</summary>
    public float Position
    {
        get => position;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == position)
                return;
            position = value;
            if (!IsCreated)
                return;
            if (Of != null && Of.Position[Axis] != value)
                Of.Position = Horizontal ? Of.Position with { X = value } : Of.Position with { Y = value };
            Show();
            Host.Raise(Changed, value);
        }
    }

    /// <summary>How much is seen, from 0 to 1.</summary>
    public float SeenPart { get; set { field = Math.Clamp(value, 0, 1); if (IsCreated) Show(); } } = .5f;

    private int Axis => Horizontal ? 0 : 1;
    private bool IsMirrored => Horizontal && Host.RightToLeft;
    private float Length => Node.Size[Axis];
    private float KnobLength => Math.Min(Length, Math.Max(ShortestKnob, Length * SeenPart));

    protected internal override void OnCreated()
    {
        Of ??= Node.GetAbove<ScrollView>();
        Show();
    }

    protected internal override void OnResized() => Show();

    protected internal override void OnLateUpdate()
    {
        if (Of == null)
            return;
        if (Of.SeenPart[Axis] is var part && part != SeenPart)
            SeenPart = part;
        Position = Of.Position[Axis];
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        var at = PlaceOf(e);
        var start = position * (Length - KnobLength);
        // Beside the knob a press brings it there.
        grip = at >= start && at <= start + KnobLength ? at - start : KnobLength / 2;
        Follow(e);
    }

    void IDrag.OnDrag(PointerEvent e) => Follow(e);

    private void Follow(PointerEvent e)
    {
        if (Node.Reacts && Length > KnobLength)
            Position = (PlaceOf(e) - grip) / (Length - KnobLength);
    }

    private float PlaceOf(PointerEvent e) => Node.FromCanvas(e.Position)[Axis] is var at && IsMirrored ? Length - at : at;

    private void Show()
    {
        foreach (var child in Node.Children)
            child.Active = SeenPart < 1;
        if (Knob == null)
            return;
        var at = position * (Length - KnobLength);
        if (IsMirrored)
            at = Length - KnobLength - at;
        Knob.Pivot = Knob.AnchorMin = Knob.AnchorMax = Vector2.Zero;
        Knob.Position = Horizontal ? new(at, 0) : new(0, at);
        Knob.Size = Horizontal ? new(KnobLength, Node.Height) : new(Node.Width, KnobLength);
    }
}
