using common;
using Engine;
using SkiaSharp;

namespace sideGames;

/// <summary>Spins at a click. Held down, it goes on spinning until the next press, which only ends that.</summary>
[Element]
public sealed class SpinButtonScript : Component, IPress, IClick, IHover, ISelectable, ISubmit
{
    private static readonly SKColorF White = new(1, 1, 1);

    private bool StartHoldCheck;
    private bool wasShort;
    private float HoldCheckFloat;
    private CursorOverView cursorOverView = null!;
    private Node? frame;

    // Each look has its own words.
    public Picture ActiveColour = null!;
    public Picture InActiveColour = null!;
    public Picture AutoSpinColour = null!;

    /// <summary>Opened around the button while it is selected by keys.</summary>
    public Template selectionFrame = null!;

    /// <summary>The tint while it is pressed.</summary>
    public SKColorF InteractColour = new(.85f, .85f, .85f);

    /// <summary>Seconds after which a press begins automatic spins.</summary>
    public float HoldButtonCheckFloat = .6f;

    public bool isClickable { get; private set; } = true;

    /// <summary>False from a release of the button until the next answer of a machine with five reels.</summary>
    public bool isForceFullyStop { get; set; } = true;

    private Picture[] Looks => [ActiveColour, InActiveColour, AutoSpinColour];

    private SlotGameManager Machine => Node.GetAbove<SlotGameManager>()!;

    protected override void OnCreated() => cursorOverView = Node.GetOrAdd<CursorOverView>();

    public void SetButtonActive(bool IsActive, bool IsAutoSpin = false)
    {
        Show(IsAutoSpin ? AutoSpinColour : IsActive ? ActiveColour : InActiveColour);
        isClickable = IsActive;
        cursorOverView.IsActiveExternal = IsActive || IsAutoSpin;
    }

    void IPress.OnPointerDown(PointerEvent e) => Press();

    void IPress.OnPointerUp(PointerEvent e) => Release();

    void IClick.OnPointerClick(PointerEvent e) => SpinAfterShortPress();

    /// <summary>A key makes a short press.</summary>
    void ISubmit.OnSubmit()
    {
        Press();
        Release();
        SpinAfterShortPress();
    }

    void ISelectable.OnSelected()
    {
        if (Host.Input.IsSelectedByKeys)
            frame ??= selectionFrame.Open(Node);
    }

    void ISelectable.OnDeselected()
    {
        frame?.Destroy();
        frame = null;
    }

    /// <summary>Who pulls the pointer away doesn't want to bet. A press that goes on under a popup must not become a long one either.</summary>
    void IHover.OnPointerExit(PointerEvent e) => EndHold();

    protected override void OnUpdate()
    {
        if (!StartHoldCheck)
            return;
        HoldCheckFloat += (float)Host.Time.GameStep;
        if (HoldCheckFloat < HoldButtonCheckFloat)
            return;
        StartHoldCheck = false;
        Show(AutoSpinColour);
        Machine.StartSlots(true);
    }

    private void Press()
    {
        var machine = Machine;
        if (!machine.AutoSpin && (!machine.CanRunSlots || !isClickable))
            return;
        if (machine is { AutoSpin: true, HasFiveReels: true })
            machine.StopReelInAutospin();
        else
            machine.ResetPauses();
        HoldCheckFloat = 0;
        StartHoldCheck = !machine.AutoSpin;
        machine.StopAutoSpin();
        Tint(InteractColour);
    }

    private void Release()
    {
        wasShort = StartHoldCheck;
        EndHold();
        if (Machine.CanRunSlots)
            isForceFullyStop = false;
    }

    private void SpinAfterShortPress()
    {
        if (wasShort && Machine.CanRunSlots)
            Machine.StartSlots(false);
    }

    private void EndHold()
    {
        StartHoldCheck = false;
        Tint(White);
    }

    private void Show(Picture look)
    {
        Tint(White);
        foreach (var other in Looks)
            other.Node.Active = other == look;
    }

    private void Tint(SKColorF tint)
    {
        foreach (var look in Looks)
            look.Tint = tint;
    }
}
