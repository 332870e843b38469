using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Something to press: a picture that changes with its state, and what lies on it. Pressed, all of it sinks.
/// </summary>
[Element]
public class Button : Control, IPress, IClick, ISubmit
{
    private const double SinkTime = .08;

    private static readonly SKColorF Plain = new(1, 1, 1);
    private static readonly SKColorF Shade = new(.85f, .85f, .85f);

    private StateFace? face;
    private Motion? sinking;
    private float sunk;
    private bool isHeld, isKeyed, isDown, isFaceLifted;
    private double lastClick = double.NegativeInfinity;

    public event Action? Clicked;

    /// <summary>What changes with the state; the node's own picture if there is no other.</summary>
    public Picture? Face { get; set; }

    public Text? Label { get; set; }

    /// <summary>The label's text.</summary>
    public string Caption
    {
        get => Label?.Content ?? "";
        set => (Label ?? throw new InvalidOperationException($"{this} has no label for '{value}'.")).Content = value;
    }

    [Names(ContentKind.Picture)]
    public string? HoverArt { get; set; }

    /// <summary>Drawn lower by as much as the button sinks.</summary>
    [Names(ContentKind.Picture)]
    public string? PressedArt { get; set; }

    /// <summary>Takes the place of the paler look.</summary>
    [Names(ContentKind.Picture)]
    public string? DisabledArt { get; set; }

    /// <summary>Seen only under the pointer.</summary>
    public Visual? HoverLook { get; set; }

    public SKColorF HoverTint { get; set; } = new(1.12f, 1.12f, 1.12f);

    /// <summary>Without it a button that has no art for it darkens.</summary>
    public SKColorF? PressedTint { get; set; }

    /// <summary>How far a pressed button sinks.</summary>
    public float Depth { get; set; } = 6;

    /// <summary>The cue that is heard at a click.</summary>
    [Names(ContentKind.Cue)]
    public string? Sound { get; set; }

    /// <summary>Seconds after a click in which others do nothing.</summary>
    public double Guard { get; set; }

    protected override bool LooksPale => !Reacts && DisabledArt == null;

    /// <summary>Nothing hears of clicks any more, not even what the template names.</summary>
    public void RemoveListeners() => Clicked = null;

    /// <summary>Does what a click of the player does, if that would do anything now.</summary>
    public void Click()
    {
        if (!CanBeUsed || Host.Time.Real - lastClick < Guard)
            return;
        lastClick = Host.Time.Real;
        if (Sound != null)
            Host.SoundCues.PlayForControl(Sound);
        OnClick();
        Host.Raise(Clicked);
    }

    /// <summary>What the kind of button does, before the listeners hear of the click.</summary>
    protected virtual void OnClick() { }

    protected internal override void OnCreated()
    {
        Face ??= Node.Visual as Picture;
        if (Face != null)
            face = new StateFace(Face);
        base.OnCreated();
    }

    /// <summary>The first press must not wait for its picture.</summary>
    protected internal override void OnStarted()
    {
        if (PressedArt == null)
            return;
        var pressed = Host.Pictures.Hold(PressedArt, this);
        pressed.At(Host.Density);
        AtEnd(pressed.Dispose);
    }

    protected internal override void OnDisabled()
    {
        isHeld = isKeyed = false;
        base.OnDisabled();
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        isHeld = true;
        HideFrame();
        ShowState();
    }

    void IPress.OnPointerUp(PointerEvent e)
    {
        isHeld = false;
        ShowState();
    }

    void IClick.OnPointerClick(PointerEvent e) => Click();

    void ISubmit.OnSubmit()
    {
        if (!CanBeUsed)
            return;
        isKeyed = true;
        ShowState();
        Delay(SinkTime, () =>
        {
            isKeyed = false;
            ShowState();
        }, Clock.Real);
        Click();
    }

    protected override void ShowState()
    {
        base.ShowState();
        var down = CanBeUsed && (isKeyed || (isHeld && IsHovered));
        if (down != isDown)
        {
            isDown = down;
            sinking?.Cancel();
            sinking = this.Animate(() => sunk, SinkTo, down ? Depth : 0, SinkTime).On(Clock.Real).Then(ShowFace);
        }
        HoverLook?.Opacity = IsHovered && CanBeUsed ? 1 : 0;
        ShowFace();
    }

    private void SinkTo(float depth)
    {
        sunk = depth;
        // The touch area stays, or the pointer at its edge would lose the button.
        Node.Projection = depth == 0 ? null : Matrix4x4.CreateTranslation(0, depth, 0);
    }

    private void ShowFace()
    {
        if (face == null)
            return;
        var isLow = isDown || sunk > 0;
        var isLit = !isLow && IsHovered && CanBeUsed;
        var hasPressedArt = isLow && PressedArt != null && Reacts;
        var art = !Reacts ? DisabledArt : hasPressedArt ? PressedArt : isLit ? HoverArt : null;
        face.Show(art, isLow ? PressedTint ?? (hasPressedArt ? Plain : Shade) : isLit ? HoverTint : Plain);
        LiftFace(hasPressedArt);
    }

    /// <summary>Pressed art has its lower place in it, so it must not sink with the rest.</summary>
    private void LiftFace(bool lift)
    {
        if (lift == isFaceLifted || Face!.Node == Node)
            return;
        isFaceLifted = lift;
        Face.Node.Y += lift ? -Depth : Depth;
    }
}
