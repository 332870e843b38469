using Engine;

namespace common;

/// <summary>Shows one view as large as the screen at a time.</summary>
[Element]
public sealed class ScreensManager : Component
{
    private ScreenBase? m_screen_base;

    public event Action<bool>? OnScreenShown;

    public bool IsScreenShown { get; private set; }

    protected override void OnStarted()
    {
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += HideScreen;
        AtEnd(() => background.OnSessionTimeout -= HideScreen);
    }

    public void ShowScreen(Node screen, ScreenClosedDelegate? close_delegate = null)
    {
        HideScreen();
        m_screen_base = screen.Get<ScreenBase>() ?? throw new ArgumentException($"{screen} has no {nameof(ScreenBase)}, so it can't be shown as a screen.");
        LoggerController.Write("SCREEN --- Showing Screen: " + screen.Name);
        Host.Raise(OnScreenShown, true);
        m_screen_base.Show(this, close_delegate);
        IsScreenShown = true;
    }

    public void HideScreen()
    {
        if (Interlocked.Exchange(ref m_screen_base, null) is { } shown && shown.IsAlive())
        {
            LoggerController.Write("SCREEN --- Hiding Screen: " + shown.Node.Name);
            shown.Close();
        }
        Host.Raise(OnScreenShown, false);
        IsScreenShown = false;
    }
}
