using common;
using Engine;
using SkiaSharp;

namespace sideGames;

/// <summary>Spins at a short press. Held down, it goes on spinning until the next press.</summary>
[Element]
public sealed class SpinButtonScript : Component, IPress
{
    private static readonly SKColorF White = new(1, 1, 1);

    private bool StartHoldCheck;
    private float HoldCheckFloat;
    private CursorOverView cursorOverView = null!;

    // Each look has its own words.
    public Picture ActiveColour = null!;
    public Picture InActiveColour = null!;
    public Picture AutoSpinColour = null!;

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

    void IPress.OnPointerDown(PointerEvent e)
    {
        var machine = Machine;
        if (!machine.AutoSpin && (!machine.CanRunSlots || !isClickable))
            return;
        if (machine is { AutoSpin: true, HasFiveReels: true })
            machine.StopReelInAutospin();
        else
            machine.ResetPauses();
        machine.AutoSpin = false;
        HoldCheckFloat = 0;
        StartHoldCheck = true;
        Tint(InteractColour);
    }

    void IPress.OnPointerUp(PointerEvent e)
    {
        var wasShort = StartHoldCheck;
        // A press that ends under a popup must not become a long one.
        StartHoldCheck = false;
        Tint(White);
        if (!Machine.CanRunSlots)
            return;
        if (wasShort)
            Machine.StartSlots(false);
        isForceFullyStop = false;
    }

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
