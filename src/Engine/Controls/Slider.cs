using System.Numerics;

namespace Engine;

/// <summary>Chooses a value between two ends: by a press, by dragging, or by keys.</summary>
public sealed class Slider : Control, IPress, IDrag, IKeys
{
    private const int KeySteps = 20;
    private const float HeldKnob = 1.12f;

    private float value;
    private float before;
    private bool isHeld;

    /// <summary>The player or the game chose another value; comes all the while the knob is dragged.</summary>
    public event Action<float>? Changed;

    /// <summary>The player let the knob go.</summary>
    public event Action<float>? Released;

    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>Only the lower end and whole steps from there can be chosen; 0 for any value.</summary>
    public float Step { get; set; }

    public float Value
    {
        get => value;
        set
        {
            if (!IsCreated)
            {
                this.value = value;
                return;
            }
            value = Fit(value);
            if (value == this.value)
                return;
            this.value = value;
            Show();
            Host.Raise(Changed, value);
        }
    }

    public ProgressBar? Bar { get; set; }
    public Node? Knob { get; set; }

    // Pale by itself, the knob would let the bar shine through.
    protected override bool LooksPale => false;

    protected override void ShowState()
    {
        base.ShowState();
        if (Reacts && Node.Get<Group>() == null)
            return;
        var group = Node.GetOrAdd<Group>();
        (group.Opacity, group.Grey) = Reacts ? (1, 0) : (Visual.PaleOpacity, Visual.PaleGrey);
    }

    private float Part => Max > Min ? (value - Min) / (Max - Min) : 0;

    protected internal override void OnCreated()
    {
        base.OnCreated();
        value = Fit(value);
        Show();
    }

    protected internal override void OnDisabled()
    {
        // Its screen can close under the player's finger, and he has heard or seen this value.
        Release();
        base.OnDisabled();
    }

    bool IKeys.OnKeyDown(KeyPress key)
    {
        var direction = key.Key switch
        {
            KeyCode.Left => Host.RightToLeft ? 1 : -1,
            KeyCode.Right => Host.RightToLeft ? -1 : 1,
            _ => 0,
        };
        if (direction == 0 || !CanBeUsed)
            return false;
        Value += direction * (Step > 0 ? Step : (Max - Min) / KeySteps);
        Host.Raise(Released, value);
        return true;
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        Hold(CanBeUsed);
        before = value;
        HideFrame();
        Follow(e);
    }

    void IPress.OnPointerUp(PointerEvent e)
    {
        if (e.Dragged == Node)
            return;
        // A list around the slider has been dragged by it.
        if (e.IsDragging && isHeld)
            Value = before;
        Release();
    }

    void IDrag.OnBeginDrag(PointerEvent e)
    {
        var way = Vector2.Abs(e.Position - e.PressPosition);
        if (way.Y > way.X)
            e.Pass();
    }

    void IDrag.OnDrag(PointerEvent e) => Follow(e);

    void IDrag.OnEndDrag(PointerEvent e) => Release();

    private void Follow(PointerEvent e)
    {
        if (!isHeld)
            return;
        var part = Node.FromCanvas(e.Position).X / Node.Width;
        Value = Min + (Host.RightToLeft ? 1 - part : part) * (Max - Min);
    }

    private void Release()
    {
        if (!isHeld)
            return;
        Hold(false);
        Host.Raise(Released, value);
    }

    private void Hold(bool held)
    {
        isHeld = held;
        Knob?.ScaleTo(held ? HeldKnob : 1, .08).On(Clock.Real);
    }

    private float Fit(float wanted)
    {
        if (Step > 0)
            wanted = Min + MathF.Round((wanted - Min) / Step) * Step;
        return Math.Clamp(wanted, Min, Max);
    }

    private void Show()
    {
        Bar?.Amount = Part;
        if (Knob == null)
            return;
        Knob.AnchorMin = Knob.AnchorMax = new(Host.RightToLeft ? 1 - Part : Part, .5f);
    }
}
