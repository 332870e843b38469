using Engine;

namespace common;

/// <summary>
/// Lets a control swell under the pointer, and keeps a button from being pressed twice: after a click it takes none for a
/// while. What it looks like stays as it is meanwhile.
/// </summary>
[Element]
public sealed class ButtonsOverViewRummy : Component, IHover, IClick, IHasCursor
{
    private const float Usual = 1;

    private Control? selectable;
    private bool isOver, m_duringDelay;

    public bool m_enable_scaling;
    public float m_over_scale_factor = 1.02f;
    public float m_click_scale_factor = .98f;

    /// <summary>Seconds; 0 protects nothing. It counts from the start of the button on.</summary>
    public float ClickDelay { get; set; } = 1.5f;

    /// <summary>Reacts to the pointer also while the control can't be used.</summary>
    public bool showAlsoOnUninteractables;

    /// <summary>The pointer changes nothing.</summary>
    public bool Disabled { get; set; }

    /// <summary>False lets the player click as quickly as he likes.</summary>
    public bool Clickable { get; set; } = true;

    /// <summary>False when a click begins the protection, true when it has ended.</summary>
    public event Action<bool>? InteractableAction;

    Cursor IHasCursor.Cursor => FeelsPointer ? Cursor.Hand : Cursor.Arrow;

    private bool FeelsPointer => !Disabled && (selectable == null || IsInteractableNow() || showAlsoOnUninteractables);

    public bool IsInteractableNow() => selectable is { CanBeUsed: true };

    public void SetClickProtectionDelay(float delayTime)
    {
        if (delayTime < 0)
            LoggerController.Write($"{this} keeps its protection from double clicks: {delayTime} s is no time.");
        else
            ClickDelay = delayTime;
    }

    /// <summary>For controls that learn of a release by themselves.</summary>
    public void OnPointerClickUp() => Scale(Usual);

    protected override void OnStarted()
    {
        selectable = Node.Get<Control>();
        if (selectable is Button button && ClickDelay > 0)
            button.Clicked += Protect;
        // Buttons are also used where no game runs, as in the frame of the gallery.
        if (Singles.Find<BackgroundController>() is not { } background)
            return;
        background.OnBackFromBackground += TellAgain;
        AtEnd(() => background.OnBackFromBackground -= TellAgain);
    }

    protected override void OnDisabled()
    {
        CancelCalls();
        EndProtection();
        if (isOver)
            Leave();
    }

    void IHover.OnPointerEnter(PointerEvent e)
    {
        if (!FeelsPointer)
            return;
        isOver = true;
        Scale(m_over_scale_factor);
    }

    void IHover.OnPointerExit(PointerEvent e) => Leave();

    void IClick.OnPointerClick(PointerEvent e) => Scale(m_click_scale_factor);

    private void Leave()
    {
        isOver = false;
        if (m_enable_scaling)
            Node.Scale = new(Usual);
    }

    private void Scale(float scale)
    {
        if (m_enable_scaling && !Disabled)
            Node.Scale = new(scale);
    }

    private void Protect()
    {
        if (!Clickable || !IsRunning)
            return;
        m_duringDelay = true;
        Node.GetOrAdd<Group>().Reacts = false;
        Host.Raise(InteractableAction, false);
        Delay(ClickDelay, CancelDoubleClickProtection);
    }

    public void CancelDoubleClickProtection()
    {
        if (!m_duringDelay)
            return;
        EndProtection();
        Host.Raise(InteractableAction, true);
    }

    private void EndProtection()
    {
        if (!m_duringDelay)
            return;
        m_duringDelay = false;
        Node.Get<Group>()?.Reacts = true;
    }

    // Whoever waits for the button may have missed its end while the app was away.
    private void TellAgain(bool timedOut, TimeSpan away)
    {
        if (m_duringDelay)
            Host.Raise(InteractableAction, true);
    }
}
