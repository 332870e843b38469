using cardGames;
using common;
using Engine;

namespace rummy.views;

/// <summary>Points at the lobby's button of the first timed event. Until the footer shows that button, nobody sees or touches the overlay.</summary>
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

    protected override void OnCreated() => Show(false);

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        Show(LobbyFooterView.Instance is { TopicalQuestHolder.IsActive: true } && NewTopicalsController.instance.IsActive);
    }

    private void Show(bool isVisible) => m_mask.Active = m_tooltip.Active = isVisible;
}
