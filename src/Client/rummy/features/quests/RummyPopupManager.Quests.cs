/*
 * Opens two quest popups through the shared Show call: a message that carries its quest, and the
 * reward for a stage, which first clears the table's notice of unclaimed prizes.
 */
using cardGames.quests.models;
using cardGames.views.popups;
using common;
using common.ims.model;
using rummy.views;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override IMSQuestOpenTablePopup ShowQuestOpenTableIMSPopup(AddMode addMode, IMSInteractionZone zone, Quest quest, PopupClosedDelegate? close_delegate) =>
        Show<IMSQuestOpenTablePopup>(addMode, close_delegate, popup =>
        {
            popup.m_model = quest;
            InitMessage(popup, zone);
            popup.SetData<RummyIMSOpenTablePopup>();
        });

    public override void ShowQuestStageRewardPopup(IMSGoodsList? mainGoodsList, IMSGoodsList? secondaryGoodsList, AddMode addMode, PopupClosedDelegate? close_delegate)
    {
        // The lobby skips this step. Elsewhere the null checks let the reward open even if the
        // strip or its boost panel doesn't exist.
        if (BaseAsyncSceneLoader.Instance.CurrentScene != BaseAsyncSceneLoader.ActiveScene.Lobby)
            TableBannerView.Instance?.GameQuestBoostPanelView?.HideUnclaimedNotification();
        Show<RewardPopupBase>(addMode, close_delegate, popup => popup.Init(mainGoodsList, secondaryGoodsList));
    }
}
