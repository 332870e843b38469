using cardGames.quests.models;
using cardGames.views.popups;
using common;
using common.ims.model;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public abstract IMSQuestOpenTablePopup ShowQuestOpenTableIMSPopup(AddMode addMode, IMSInteractionZone zone, Quest quest, PopupClosedDelegate? close_delegate);

    public abstract void ShowQuestStageRewardPopup(IMSGoodsList? mainGoodsList, IMSGoodsList? secondaryGoodsList, AddMode addMode, PopupClosedDelegate? close_delegate);

    /// <summary>Shows nothing: the reward of a stage has its popup in the form with two lists of goods.</summary>
    public virtual void ShowQuestStageRewardPopup(IMSGoodsList goodsList, long coinBalance) { }

    public QuestPopup ShowQuestIMSPopup(AddMode addMode, IMSInteractionZone zone, Quest quest) =>
        Show<QuestPopup>(addMode, fill: popup =>
        {
            popup.m_model = quest;
            InitMessage(popup, zone);
        });

    public QuestRewardPopup ShowQuestRewardPopup(AddMode add_mode, PopupClosedDelegate? close_delegate, bool isQuestBoost)
    {
        const string Boost = "QuestRewardPopup_Boost";
        return Show<QuestRewardPopup>(add_mode, close_delegate, template: isQuestBoost && Host.Templates.Has(Boost) ? Boost : null, unloadAssets: true);
    }

    /// <returns>Null if there is no template for the summary; the plain reward popup is shown then.</returns>
    public QuestBoostRewardSummaryPopup? ShowQuestSummaryRewardPopup(AddMode add_mode, IMSGoodsList goodsList, PopupClosedDelegate? close_delegate)
    {
        if (Host.Templates.Has(nameof(QuestBoostRewardSummaryPopup)))
            return Show<QuestBoostRewardSummaryPopup>(add_mode, close_delegate, popup => popup.goodsList = goodsList);
        ShowQuestRewardPopup(add_mode, close_delegate, isQuestBoost: false);
        return null;
    }

    public void ShowQuestInfoPopup(bool isBoost, PopupClosedDelegate? close_delegate) =>
        Show<PopupBase>(AddMode.ShowAndKeep, close_delegate, template: isBoost ? "QuestInfoPopup_Boost" : "QuestInfoPopup", unloadAssets: true);

    public void ShowQuestUnlockedPopup(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        if (!SkipWhileMetaIsBlocked(close_delegate))
            Show<PopupBase>(add_mode, close_delegate, template: "QuestUnlockPopup");
    }
}
