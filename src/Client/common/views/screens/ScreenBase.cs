using Engine;

namespace common;

public delegate void ScreenClosedDelegate();

/// <summary>A view as large as the screen. Closed, it is switched off and can be shown again.</summary>
[Element]
public abstract class ScreenBase : Component
{
    private ScreenClosedDelegate? m_close_delegate;

    protected ScreensManager? m_manager { get; private set; }

    protected override void OnStarted()
    {
        if (Node.Find("CloseButton")?.Get<Button>() is { } button)
            button.Clicked += CloseButtonClicked;
    }

    public virtual void CloseButtonClicked() { }

    public virtual void Show(ScreensManager manager, ScreenClosedDelegate? close_delegate)
    {
        AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;
        (m_manager, m_close_delegate) = (manager, close_delegate);
        Node.Active = true;
    }

    public virtual void OnBackButtonClicked() { }

    public virtual void Close()
    {
        Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;
        Host.Guard(() => m_close_delegate?.Invoke(), this, "what follows a screen");
        Node.Active = false;
    }

    protected override void OnDisabled() => Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;
}
