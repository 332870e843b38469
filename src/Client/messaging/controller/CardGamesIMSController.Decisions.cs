/*
 * Turns the decisions of an event into popups, banners and screens. ExecuteDecision asks EffectOf
 * for the effect of the decision's kind and runs it. A decision with popups goes zone by zone
 * through ShowPopups to ShowPopup, which asks CanAct first and then lets PopupOf choose the popup
 * by template code. Both tables return a delegate or null, and null means that nothing opens.
 * ShowPopups also sets popupsShown, which TriggerEvent clears before the decisions and reads after
 * them.
 */
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.quests;
using common;
using common.controllers;
using common.ims.model;
using rummy.controllers;
using static cardGames.collectibles.controllers.CardGamesCollectiblesController;
using static cardGames.views.popups.SocialPopup;

namespace cardGames.ims;

/// <summary>What an event opens, and which popup shows a zone.</summary>
public abstract partial class CardGamesIMSController
{
    /// <summary>What the player has not asked for waits behind the popup that he is looking at.</summary>
    private const AddMode Unasked = AddMode.DontShowIfPopupShown;

    /// <summary>
    /// A kind without an arm in EffectOf gives null and is passed over without a log entry. Effects
    /// such as the store or the profile don't set popupsShown here, so an event that opens just
    /// these still raises NoIMSPopupsShown.
    /// </summary>
    public override void ExecuteDecision(IMSDecision decision) => EffectOf(decision)?.Invoke();

    /// <summary>Opens the popup that the zone's template code names, unless its action could do nothing now.</summary>
    public void ShowPopup(IMSInteractionZone zone, AddMode addMode, OpenType openType = OpenType.OTHER)
    {
        // The other popups go before the new one is asked for, so a forced update doesn't have to
        // queue behind them.
        if (zone.IsForcedUpdate)
            Popups.RemoveAllPopups();
        // Nothing opens either when PopupOf returns null, as it does for zones that only carry
        // data.
        if (CanAct(zone))
            PopupOf(zone, addMode, openType)?.Invoke();
    }

    /// <summary>Hands the header's banners to the game. All others are shown by their views, without a decision.</summary>
    public void ShowBanners(IMSDecision decision)
    {
        foreach (var id in decision.InteractionZoneIds)
        {
            // An unknown id is logged and the loop goes on with the next. A known zone at another
            // location matches neither branch and is left to its view.
            if (FindIZoneById(id) is not { } zone)
                LoggerController.Error("ShowBanners decision isId not found: " + id);
            else if (zone.Location is BANNER_HEADER_BUY or BANNER_HEADER_RIGHT_BUTTON or BANNER_HEADER_LEFT_BUTTON or BANNER_HEADER_END_GAME_OFFER)
                SetLobbyIMSBanner(zone);
        }
    }

    /// <summary>Runs the first decision of the login that asks for an update, and returns whether there was one.</summary>
    public bool ShouldShowForceUpdate()
    {
        // Without a login event FindEvent logs the id and returns null, and the result is false.
        // Ids whose zone isn't stored are skipped, so a decision counts only once its zone has
        // arrived.
        var asking = FindEvent(EVENT_LOGIN)?.Decisions.Find(decision => KnownZonesOf(decision).Any(zone => zone.Action.Kind == IMSActionKind.ForceUpdate));
        // This runs the whole decision, with its other zones too, but no further decision of the
        // login. The event stays stored, so a later TriggerEvent for the login runs this decision
        // again.
        if (asking != null)
            ExecuteDecision(asking);
        return asking != null;
    }

    /// <summary>
    /// Maps a kind to an action without running it. Most arms pass Unasked, since the server and
    /// not the player asks for the screen. A new kind needs an arm here, or it falls to the last
    /// one and does nothing.
    /// </summary>
    private Action? EffectOf(IMSDecision decision) => decision.Kind switch
    {
        IMSDecisionKind.Popups => () => ShowPopups(decision),
        IMSDecisionKind.Banners => () => ShowBanners(decision),
        IMSDecisionKind.Invite => () => ShowSocialPopup(Unasked, SocialTab.Invite),
        IMSDecisionKind.SendGifts => () => ShowSocialPopup(Unasked, SocialTab.Send),
        IMSDecisionKind.Store => () => ShowStore(Unasked),
        IMSDecisionKind.AppRequests => () => ShowSocialPopup(Unasked, SocialTab.App_requests),
        IMSDecisionKind.DailyBonus => () => ShowDailyBonus(Unasked),
        IMSDecisionKind.Profile => () => ShowProfile(Unasked),
        IMSDecisionKind.AvatarCreator => () => Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null),
        IMSDecisionKind.Settings => () => Popups.ShowSettingsPopup(Unasked, disable_FB_button: false),
        IMSDecisionKind.TrophyRoom => () => ShowTrophy(Unasked),
        IMSDecisionKind.RateQuestion => () => Popups.ShowRateQuestionPopup(force_show: false, close_delegate: null),
        IMSDecisionKind.RedeemCode => ShowRedeemBonus,
        IMSDecisionKind.Piggy => ShowPiggyOffer,
        IMSDecisionKind.PiggyReminder => RemindOfPiggy,
        IMSDecisionKind.Album => () => ShowAlbum(Unasked, StartingPage.Main),
        IMSDecisionKind.AlbumInfo => () => ShowAlbum(Unasked, StartingPage.Info),
        IMSDecisionKind.AlbumGift => () => ShowAlbum(Unasked, StartingPage.Gift),
        IMSDecisionKind.AlbumInventory => () => ShowAlbum(Unasked, StartingPage.Inventory),
        IMSDecisionKind.VariantRoom => () => Popups.ShowVariantRoom(Unasked, close_delegate: null),
        IMSDecisionKind.PlayWithFriends => ShowPlayWithFriends,
        IMSDecisionKind.TrackingAuthorization => () => Popups.ShowIDFAAuthorizationPopup(isInvokedFromAction: false),
        IMSDecisionKind.DailyMissions => () => ShowDailyMissions(Unasked),
        IMSDecisionKind.Decks => () => Popups.ShowCardDeckSelectionPopup(Unasked, newDeck: null),
        IMSDecisionKind.MiniGame => RummyMiniGameController.Instance.OpenMiniGame,
        IMSDecisionKind.Topical or IMSDecisionKind.TopicalSecond => () => NewTopicalsController.instance.OpenForMessage(Unasked),
        IMSDecisionKind.MiniGameInfo => RummyMiniGameController.Instance.OpenMiniGameInfo,
        IMSDecisionKind.QuestAward => QuestsController.Instance.ShowQuestAwardPopup,
        IMSDecisionKind.FirstDecks => () => Popups.ShowInitialCardDecksPopup(Unasked),
        IMSDecisionKind.GemStoreForMiniGame => ShowGemStoreForMiniGame,
        _ => null,
    };

    /// <summary>
    /// The order of the arms matters: template codes win over the checks of action and bundle below
    /// them. A zone with the code "PO" gets the PO popup even if it is an asset bundle, while "MV",
    /// which has no arm, gets the bundle popup or the general template popup. The openType reaches
    /// only the popup for "PO", and the popup for "MG" takes no addMode.
    /// </summary>
    private static Action? PopupOf(IMSInteractionZone zone, AddMode addMode, OpenType openType) => zone.TemplateId switch
    {
        IMS_OPEN_TABLE_TEMPLATE => () => Popups.ShowIMSOpenTablePopup(addMode, zone, close_delegate: null),
        IMS_RAFFLE_PO_TEMPLATE => () => Popups.ShowRafflePOPopup(addMode, zone, close_delegate: null),
        IMS_BONUS_TEMPLATE => () => Popups.ShowBonusIMSPopup(addMode, zone, close_delegate: null),
        IMS_CHALLENGE_TEMPLATE => () => Popups.ShowIMSChallengePopup(addMode, zone, close_delegate: null),
        IMS_AVATAR_PO_TEMPLATE => () => Popups.ShowIMSAPOPopup(addMode, zone, close_delegate: null),
        IMS_PO_TEMPLATE => () => Popups.ShowIMSPOPopup(addMode, zone, close_delegate: null, openType),
        IMS_MGAP_TEMPLATE => () => Popups.ShowIMSMGAPPopup(zone, close_delegate: null),
        IMS_CASHIER_TEMPLATE => () => ShowStore(addMode),
        IMS_OPEN_CASHIER_TEMPLATE => () => Popups.ShowIMSOpenCashierPopup(addMode, zone, close_delegate: null),
        IMS_QUEST_TEMPLATE or IMS_QUEST_OPEN_TABLE_TEMPLATE => () => QuestsController.Instance.ShowQuestPopup(addMode, zone, retries: 0),
        IMS_BEST_PRIZE_CONTEST_TEMPLATE => () => Popups.ShowIMSBestPrizeContestPopup(addMode, zone, close_delegate: null),
        IMS_LEADER_BOARD_CONTEST_TEMPLATE => () => Popups.ShowIMSLeaderBoardContestPopup(addMode, zone, close_delegate: null),
        IMS_INTERSTITIAL_TEMPLATE => () => Popups.ShowImsInterstitialPopup(addMode, zone, close_delegate: null),
        // These zones only carry data, for the timed event's popup and for the store.
        TOPCAL_OPEN_TABLE_TEMPLATE or IMS_PO_MINIGAME_TEMPLATE => null,
        _ when zone.Action.Kind == IMSActionKind.NotificationPermission && NotificationController.Instance.IsNotificationsPermissionEnabled() => null,
        _ when zone.IsAssetBundle => () => Popups.ShowIMSBundlePopup(addMode, zone, close_delegate: null),
        _ => () => Popups.ShowIMSTemplatePopup(addMode, zone, close_delegate: null),
    };

    /// <summary>
    /// Keeps a popup closed whose button would lead nowhere: a tracking request that has been
    /// answered, or a video when the player has reached the cap.
    /// </summary>
    private static bool CanAct(IMSInteractionZone zone)
    {
        // Any status other than 0 keeps the popup closed.
        if (zone.Action.Kind == IMSActionKind.TrackingAuthorization)
            return TrackingManager.Instance.GetATTAuthorizationStatus() == 0;
        if (zone.Action.Kind is not (IMSActionKind.Video or IMSActionKind.SlotVideo or IMSActionKind.HourlyVideo or IMSActionKind.LevelUpVideo))
            return true;
        // The agent is set up for the user before the cap is read below. Without a user the setup
        // is skipped, and the cap is still asked for.
        if (Store.GetUser() is { } user)
            VideoAdController.Instance.InitAgentForRewardedVideo(user);
        return !VideoAdController.Instance.IsRewardedVideoCapped();
    }

    /// <summary>
    /// If none of the decision's ids has a stored zone, the loop doesn't run and popupsShown stays
    /// as it was. When no other decision sets it, TriggerEvent then raises NoIMSPopupsShown.
    /// </summary>
    private void ShowPopups(IMSDecision decision)
    {
        foreach (var zone in KnownZonesOf(decision))
        {
            popupsShown = true;
            // Set before the popup opens, because AddImpressionKeys reads it to report the event's
            // id with the impression.
            zone.OpeningEvent = decision.ImsEvent;
            ShowPopup(zone, Unasked);
        }
    }

    /// <summary>
    /// Opens the offer if one of the two reminders is due. The capacity reminder is asked only when
    /// the time reminder says no. A missing piggy or one on cooldown is logged and opens nothing.
    /// </summary>
    private static void RemindOfPiggy()
    {
        if (Store.GetPiggy() is not { } piggy)
            LoggerController.Error("DECISION_PIGGY_CONDITIONAL arrived even though the user doesn't have a piggy. definitely an error!");
        else if (piggy.PiggyState == PiggyState.Cooldown)
            LoggerController.Warning("DECISION_PIGGY_CONDITIONAL arrived even though the piggy on cooldown. potential error");
        else if (PiggyController.Instance.ShowTimeReminder(piggy) || piggy.ShowCapacityReminder())
            ShowPiggyOffer();
    }

    private static void ShowAlbum(AddMode addMode, StartingPage page) => CardGamesCollectiblesController.Instance.ShowAlbumPopup(addMode, page);

    private static void ShowDailyMissions(AddMode addMode) =>
        MissionController.Instance.DailyMissionButtonClicked(Mission.MissionTypes.Standard, claim: false, addMode);
}
