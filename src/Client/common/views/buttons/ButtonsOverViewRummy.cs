using Engine;
using Velmora.Bits.SharedAssets.Views;

namespace common;

/// <summary>The game's buttons have this on top of the framework's behaviour: their protection can be watched, ended early or switched off.</summary>
public sealed class ButtonsOverViewRummy : ButtonsOverView, IClick
{
    /// <inheritdoc cref="ButtonsOverView.m_clickProtectionDelay"/>
    public float ClickDelay { get => m_clickProtectionDelay; set => m_clickProtectionDelay = value; }

    /// <summary>False lets the player click as quickly as he likes.</summary>
    public bool Clickable { get; set; } = true;

    /// <summary>False when a click begins the protection, true when it has ended.</summary>
    public event Action<bool>? InteractableAction;

    public void CancelDoubleClickProtection()
    {
        if (ClickLock.Release())
            Host.Raise(InteractableAction, true);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Buttons are also used where no game runs, as in the frame of the gallery.
        if (Singles.Find<BackgroundController>() is not { } background)
            return;
        background.OnBackFromBackground += TellAgain;
        AtEnd(() => background.OnBackFromBackground -= TellAgain);
    }

    protected override void Protect()
    {
        if (!Clickable)
            return;
        ClickLock.Lock();
        Host.Raise(InteractableAction, false);
        ClickLock.ReleaseAfter(ClickDelay, () => Host.Raise(InteractableAction, true));
    }

    protected override void Log(string line) => LoggerController.Write(line);

    // A hand that has slipped off the button still clicks it, but it no longer swells and shrinks with the pointer.
    void IClick.OnPointerClick(PointerEvent e)
    {
        if (e.Target?.IsWithin(Node) == true)
            OnPointerClick();
    }

    // Whoever waits for the button may have missed its end while the app was away.
    private void TellAgain(bool timedOut, TimeSpan away)
    {
        if (ClickLock.IsLocked)
            Host.Raise(InteractableAction, true);
    }
}
