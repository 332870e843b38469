using System.Numerics;

namespace Engine;

/// <summary>
/// Pointer, keys and typed text. The host reports what happens; the next step hands it on in the same order. Handlers
/// are components that implement <see cref="IPress"/>, <see cref="IClick"/>, <see cref="IDrag"/>, <see cref="IKeys"/> and the like.
/// </summary>
public sealed partial class Input
{
    private readonly Host host;
    private readonly Pointing pointing;
    private readonly List<RawEvent> reported = [];

    internal Input(Host host)
    {
        this.host = host;
        pointing = new Pointing(host, this);
    }

    /// <summary>
    /// The window has lost the keyboard. What is pressed or dragged ends right after this, though the player has not let it go. So whoever acts on
    /// a drop must give up the drag here.
    /// </summary>
    public event Action? Interrupted;

    public IClipboard Clipboard { get; set; } = new OwnClipboard();

    /// <summary>Where the pointer is and what it does, kept up to date.</summary>
    public PointerEvent Pointer => pointing.Event;

    /// <summary>The time of day at which somebody last pressed anything or turned the wheel.</summary>
    public DateTimeOffset LastPress { get; private set; }

    /// <summary>Modifier keys that are held.</summary>
    public Modifiers Modifiers { get; private set; }

    /// <summary>What the pointer should look like now.</summary>
    public Cursor Cursor => pointing.Cursor;

    /// <summary>All nodes that the pointer finds at a point of the canvas, the topmost first.</summary>
    public List<Node> Find(Vector2 point)
    {
        var found = new List<Node>();
        host.Display.Find(point, found);
        return found;
    }

    /// <summary>True while a press there would do nothing, because what it would meet has only appeared since a click beside it.</summary>
    public bool IsTooSoon(Vector2 point) => pointing.IsTooSoon(point);

    /// <param name="finger">0 for the mouse, else any number that this finger keeps until it is lifted.</param>
    /// <param name="time">When it happened, in real time of the host's clock. If left out, that of the next step.</param>
    public void PointerMoved(Vector2 point, long finger = 0, double? time = null)
    {
        var moved = new RawEvent(RawKind.Moved) { Point = point, Finger = finger, Time = time };
        // A fast mouse reports many moves a step; only the way to the next press or release matters.
        if (reported.Count > 0 && reported[^1] is { Kind: RawKind.Moved } last && last.Finger == finger)
            reported[^1] = moved;
        else
            reported.Add(moved);
    }

    /// <inheritdoc cref="PointerMoved"/>
    public void PointerPressed(Vector2 point, PointerButton button = PointerButton.Main, long finger = 0, double? time = null) =>
        reported.Add(new(RawKind.Pressed) { Point = point, Button = button, Finger = finger, Time = time });

    /// <inheritdoc cref="PointerMoved"/>
    public void PointerReleased(Vector2 point, PointerButton button = PointerButton.Main, long finger = 0, double? time = null) =>
        reported.Add(new(RawKind.Released) { Point = point, Button = button, Finger = finger, Time = time });

    /// <summary>The mouse left the window.</summary>
    public void PointerLeft() => reported.Add(new(RawKind.Left));

    /// <param name="notches">To the right and downwards; parts of notches for smooth wheels.</param>
    public void WheelTurned(Vector2 notches) => reported.Add(new(RawKind.Wheel) { Point = notches });

    public void KeyDown(KeyCode key, Modifiers modifiers = Modifiers.None, bool isRepeat = false) =>
        reported.Add(new(RawKind.KeyDown) { Key = new(key, modifiers, isRepeat) });

    public void KeyUp(KeyCode key, Modifiers modifiers = Modifiers.None) => reported.Add(new(RawKind.KeyUp) { Key = new(key, modifiers) });

    public void TextTyped(string text) => reported.Add(new(RawKind.Text) { Text = text });

    public void TextComposed(string text, int start, int length) =>
        reported.Add(new(RawKind.Composition) { Text = text, Start = start, Length = length });

    /// <summary>The window lost the keyboard, so the end of what is pressed may never be reported.</summary>
    public void FocusLost() => reported.Add(new(RawKind.FocusLost));

    internal void Step()
    {
        // What handlers report belongs to the next step.
        var count = reported.Count;
        for (var i = 0; i < count; i++)
            Handle(reported[i]);
        reported.RemoveRange(0, count);
        pointing.Look();
    }

    private void Handle(in RawEvent raw)
    {
        if (raw.Kind is RawKind.Pressed or RawKind.Wheel or RawKind.KeyDown)
            LastPress = host.Time.Now;
        // The system's clock may be coarser than the host's, but the pointer's never runs backwards, or ahead of the step.
        Pointer.Time = Math.Clamp(raw.Time ?? host.Time.Real, Pointer.Time, host.Time.Real);
        switch (raw.Kind)
        {
            case RawKind.Moved: pointing.Move(raw.Point, raw.Finger); break;
            case RawKind.Pressed: pointing.Press(raw.Point, raw.Button, raw.Finger); break;
            case RawKind.Released: pointing.Release(raw.Point, raw.Button, raw.Finger); break;
            case RawKind.Left: pointing.Leave(); break;
            case RawKind.Wheel: pointing.Turn(raw.Point); break;
            case RawKind.KeyDown: Press(raw.Key); break;
            case RawKind.KeyUp: Modifiers = raw.Key.Modifiers; break;
            case RawKind.Text: Type(raw.Text); break;
            case RawKind.Composition: Compose(raw); break;
            case RawKind.FocusLost:
                Modifiers = Modifiers.None;
                host.Raise(Interrupted);
                pointing.Interrupt();
                break;
        }
    }
}
