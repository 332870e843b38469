using System.Collections;
using cardGames;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Darkens the lobby except for one button of the footer, and says what that button is for.</summary>
public abstract class FooterButtonOverlay : OverlayBase
{
    public Node m_tooltip = null!;
    public Node m_mask = null!;

    /// <summary>The player's flag that he has seen this overlay; null if nothing remembers it.</summary>
    protected virtual string? FirstTimeFlag => null;

    private bool IsSeen => m_mask.IsActive && !PopupManager.Instance.IsPopupShown && !Host.IsInBackground;

    /// <summary>What the player closes or follows himself he has seen, however quick he is.</summary>
    public void CloseOverlay()
    {
        NoteSeen();
        OverlaysManager.Instance.HideOverlay(this);
    }

    public override void OnBackButtonClicked() => CloseOverlay();

    // Gone at once, it would let the lobby flash up before the popup to which it leads.
    protected override void Vanish() => FadeAway();

    protected abstract Node TargetIn(LobbyFooterView footer);

    // The layer places such an overlay without showing it, so it listens for the back key by itself.
    protected override void OnEnabled() => AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;

    protected override void OnStarted()
    {
        if (FirstTimeFlag != null)
            Run(NoteOnceSeen());
    }

    protected override void OnLateUpdate()
    {
        if (LobbyFooterView.Instance is not { } footer)
            return;
        var button = TargetIn(footer);
        var middle = button.ToCanvas(button.Size / 2);
        m_mask.CanvasPosition = middle;
        m_tooltip.CanvasPosition = m_tooltip.CanvasPosition with { X = middle.X };
    }

    /// <summary>What goes at once, as when a login leads back to a match, has not been seen and comes again.</summary>
    private IEnumerator NoteOnceSeen()
    {
        double? since = null;
        yield return Wait.Until(() =>
        {
            since = IsSeen ? since ?? Host.Time.Real : null;
            return Host.Time.Real - since >= PopupTiming.SecondsToBeSeen;
        });
        NoteSeen();
    }

    private void NoteSeen()
    {
        if (FirstTimeFlag is { } flag)
            ServerPlayerStateController.Instance.Set(flag, 1);
    }
}
