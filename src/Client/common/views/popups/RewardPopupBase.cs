using cardGames;
using cardGames.quests;
using cardGames.views.popups;
using common.ims.model;
using common.views;
using Engine;

namespace common;

/// <summary>Hands over goods that were just won. It comes in with a movement of its own and goes when the player taps to continue.</summary>
public class RewardPopupBase : PopupBase, IPrizePopup
{
    private IMSGoodsList? iMSGoodsList;
    private IMSGoodsList? secondaryiMSGoodsList;
    private IMSGoodsList combinedGoodsList = new();

    public Animator m_animator = null!;
    public GoodsListPanelsView? goodsListPanelsView;
    public Button m_claimButton = null!;

    /// <summary>Called by the movement, at its moment for a sound.</summary>
    public Action? PlaySoundAction { get; set; }

    public void Init(IMSGoodsList? mainGoodsList, IMSGoodsList? secondaryGoodsList) => (iMSGoodsList, secondaryiMSGoodsList) = (mainGoodsList, secondaryGoodsList);

    public override void Show(PopupManager manager)
    {
        playIntroAnim = false;
        base.Show(manager);
        combinedGoodsList = (iMSGoodsList ?? new()) + (secondaryiMSGoodsList ?? new());
        if (iMSGoodsList != null)
            goodsListPanelsView?.SetData(combinedGoodsList, showTooltip: true, fromClient: false, dontReduceSize: true);
        m_animator.Play("Entrance 3");
    }

    public void PlaySound() => Host.Raise(PlaySoundAction);

    public void OnClickTapToContinue()
    {
        m_claimButton.Reacts = false;
        Leave();
        // A deck among them is opened next. On a slow line the player may have opened the quest again before his prize came.
        if (combinedGoodsList.Decks.Count == 0 && !PopupManager.Instance.IsPopupOfTypeGoingToBeShown<QuestPopup>())
            QuestsController.Instance.OpenQuestPopup();
        // Not with the claim: this popup would already show that there is no room for them.
        combinedGoodsList.CreditTickets();
    }
}
