using Engine;

namespace Velmora.Bits.SharedAssets.Views;

/// <summary>
/// Shows the hand over a control and lets it swell under the pointer. It also keeps a button from being pressed twice: after
/// a click it takes none for a while, and keeps its look meanwhile.
/// </summary>
[Element]
public class ButtonsOverView : Component, IHover, IHasCursor
{
    public enum Click_State { Enter = 0, Exit = 1, ClickDown = 2, ClickUp = 3 }

    private Control? m_selectable;
    private bool isOver;

    public bool m_enable_scaling;
    public float m_over_scale_factor = 1.02f;
    public float m_click_scale_factor = .98f;

    /// <summary>Seconds of game time. A button that starts with 0 is never protected.</summary>
    public float m_clickProtectionDelay = 1.5f;

    /// <summary>Reacts to the pointer also while the control can't be used.</summary>
    public bool showAlsoOnUninteractables;

    public ButtonsOverView() => ClickLock = new(this);

    /// <summary>The pointer changes nothing.</summary>
    public bool Disabled { get; set; }

    protected ClickLock ClickLock { get; }

    // The engine asks in every frame, so no cursor can be left over and none has to be reset.
    Cursor IHasCursor.Cursor => FeelsPointer ? Cursor.Hand : Cursor.Arrow;

    private bool FeelsPointer => !Disabled && (m_selectable == null || IsInteractableNow() || showAlsoOnUninteractables);

    public bool IsInteractableNow() => m_selectable is { CanBeUsed: true };

    /// <summary>For later clicks. A negative time is refused.</summary>
    public void SetClickProtectionDelay(float delayTime)
    {
        if (delayTime < 0)
            Log($"{this} keeps its protection from double clicks: {delayTime} s is no time.");
        else
            m_clickProtectionDelay = delayTime;
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        if (!FeelsPointer)
            return;
        isOver = true;
        HandlePointer(Click_State.Enter);
    }

    public virtual void OnPointerExit(PointerEvent e) => Leave();

    /// <summary>For a template's press event.</summary>
    public void OnPointerClick() => HandlePointer(Click_State.ClickDown);

    /// <summary>For a template's release event.</summary>
    public void OnPointerClickUp() => HandlePointer(Click_State.ClickUp);

    public void HandlePointer(Click_State click_state)
    {
        if (!m_enable_scaling || (Disabled && click_state != Click_State.Exit))
            return;
        Node.Scale = new(click_state switch
        {
            Click_State.Enter => m_over_scale_factor,
            Click_State.ClickDown => m_click_scale_factor,
            _ => 1,
        });
    }

    protected override void OnStarted()
    {
        m_selectable = Node.Get<Control>();
        if (m_selectable is Button button && m_clickProtectionDelay > 0)
            button.Clicked += OnClicked;
    }

    protected override void OnDisabled()
    {
        ClickLock.Release();
        if (isOver)
            Leave();
    }

    protected virtual void Protect() => ClickLock.LockFor(m_clickProtectionDelay);

    protected virtual void Log(string line) => Host.Log.Info(line);

    // An earlier listener of the click may have hidden the button.
    private void OnClicked()
    {
        if (IsRunning)
            Protect();
    }

    private void Leave()
    {
        isOver = false;
        HandlePointer(Click_State.Exit);
    }
}
