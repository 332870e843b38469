using cardGames;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Points at the lobby's button of the first timed event. Until the footer shows that button and the lobby is at rest, nobody sees or touches the overlay.</summary>
public sealed class TopicalLobyFTUEOverlay : FooterButtonOverlay
{
    protected override string? FirstTimeFlag => "Topical_FTUE_Shown";

    public void OpenTopicalPopupFromFTUEButton()
    {
        CloseOverlay();
        CardGamesPopupManager.Instance.ShowTopicalPopup(AddMode.ShowAndRemove, popup: null);
    }

    public override void OnBackButtonClicked()
    {
        if (m_mask.Active)
            base.OnBackButtonClicked();
    }

    protected override Node TargetIn(LobbyFooterView footer) => footer.TopicalQuestHolder;

    /// <summary>It shows itself at once if it can: while it is hidden, the lobby counts as at rest and opens what comes next.</summary>
    protected override void OnCreated()
    {
        Show(false);
        ShowIfPossible();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        ShowIfPossible();
    }

    private void ShowIfPossible() => Show(LobbyFooterView.Instance is { TopicalQuestHolder.IsActive: true } && NewTopicalsController.instance.IsActive
        && (m_mask.Active || PopupTiming.Instance.IsLobbyAtRest));

    private void Show(bool isVisible) => m_mask.Active = m_tooltip.Active = isVisible;
}
