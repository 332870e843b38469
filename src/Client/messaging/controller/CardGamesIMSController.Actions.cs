using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using common;
using common.controllers;
using common.ims.model;
using common.utils;
using Engine;
using rummy;
using rummy.controllers;
using sideGames;
using static cardGames.collectibles.controllers.CardGamesCollectiblesController;
using static cardGames.views.popups.SocialPopup;
using static common.models.Bonus;

namespace cardGames.ims;

/// <summary>What a click on a message does.</summary>
public abstract partial class CardGamesIMSController
{
    /// <summary>What the player has asked for takes the place of the message.</summary>
    private const AddMode Asked = AddMode.ShowAndRemove;

    private const string MiniGameGiftLocation = "EB1";

    private const float LongestWaitingSeconds = 5;
    private const float LongestWaitingInPopup = 15;

    private readonly HashSet<string> giftsUnderWay = [];

    /// <summary>True while the player waits for a gift that he has taken.</summary>
    public bool IsGiftUnderWay => giftsUnderWay.Count > 0;

    public override void ExecuteAction(IMSInteractionZone zone, int actionParamIndex = 0)
    {
        if (zone.Action.Kind == IMSActionKind.OpenChild && EndGameController.Instance.waitingForRematch)
            return;
        EffectOf(zone, actionParamIndex)?.Invoke();
        if (!zone.IsBanner || TracksBanners)
            FireClickTracking(zone, actionParamIndex);
    }

    public override void ExecuteDirectBuyAction(IMSInteractionZone zone, int actionParamIndex, bool showPurchasePopup = true)
    {
        if (ValueOf(zone, actionParamIndex) is not { } package)
            return;
        var origin = new PurchaseTrackingData
        {
            imsMetaData = zone.Metadata,
            imsOriginMetaData = zone.OriginMetadata,
            imsActionValue = package,
            popupIndex = zone.PopupIndex,
        };
        CashierController.Instance.BuyPackage(package.Value, origin, showPurchasePopup, zone.IsBanner ? AddMode.ShowAndKeep : AddMode.ShowAndRemove);
    }

    /// <summary>Buys an inventory item with coins.</summary>
    public void ExecuteBuyItemAction(IMSInteractionZone zone)
    {
        if (ValueOf(zone, 0) is { } item && Required(zone, zone.DynamicContent.Content, 0, "content entry") is { } offer)
            HandleBuyUserInventoryItem(item, zone.Metadata, offer.Int("cot"));
    }

    private Action? EffectOf(IMSInteractionZone zone, int index) => zone.Action.Kind switch
    {
        IMSActionKind.NativeInvite => SocialController.Instance.ShowNativeInviteWithDefaults,
        IMSActionKind.Store => () => ShowStore(Asked, OpenType.ACTION),
        IMSActionKind.DirectPurchase => () => ExecuteDirectBuyAction(zone, index),
        IMSActionKind.Invite or IMSActionKind.InviteSecond => () => ShowSocialPopup(Asked, SocialTab.Invite),
        IMSActionKind.OpenChild => () => OpenChild(zone),
        IMSActionKind.FirstRoom => () => GoToRoom(0),
        IMSActionKind.OpenUrl => () => OpenUrl(zone),
        IMSActionKind.SendGifts => () => ShowSocialPopup(Asked, SocialTab.Send),
        IMSActionKind.Close => Popups.HidePopup,
        IMSActionKind.DailyBonus => () => ShowDailyBonus(Asked),
        IMSActionKind.SocialLogin => () => Delay(ShortPause, LobbyFBLogin, Clock.Real),
        IMSActionKind.OpenTable => () => OpenTable(zone, index),
        IMSActionKind.ClaimBonus or IMSActionKind.ClaimBonusSecond => () => ClaimBonus(zone),
        IMSActionKind.Profile => () => ShowProfile(Asked),
        IMSActionKind.AvatarCreator => () => Popups.ShowMavatarCreationPopup(Asked, close_delegate: null),
        IMSActionKind.Settings => () => Popups.ShowSettingsPopup(Asked, disable_FB_button: false),
        IMSActionKind.TrophyRoom => () => LoggerController.Error("Trophy room deprecated"),
        IMSActionKind.Contests => () => Popups.ShowContestsPopup(Asked, close_delegate: null),
        IMSActionKind.RateQuestion => () => Popups.ShowRateQuestionPopup(force_show: false, close_delegate: null),
        IMSActionKind.Video or IMSActionKind.VideoSecond => () => ShowVideo(BonusTypes.RewardedVideoBonus, zone),
        IMSActionKind.SlotVideo => () => ShowVideo(BonusTypes.RewardedSlotVideoBonus, zone),
        IMSActionKind.HourlyVideo => () => ShowVideo(BonusTypes.RewardedHourlyVideoBonus, zone),
        IMSActionKind.LevelUpVideo => () => ShowVideo(BonusTypes.RewardedVideoLevelUp, zone),
        IMSActionKind.LosingStreakVideo => () => ShowVideo(BonusTypes.RewardedVideoLoseInARow, zone),
        IMSActionKind.DailyMissions or IMSActionKind.DailyMissionsSecond => () => ShowDailyMissions(Asked),
        IMSActionKind.Arena => () => LoggerController.Write("TRIED doing open arena - but no more arenas"),
        IMSActionKind.RedeemCode => ShowRedeemBonus,
        IMSActionKind.Piggy => ShowPiggyOffer,
        IMSActionKind.PiggyInfo => Popups.ShowPiggyInfoPopup,
        IMSActionKind.BuyItem => () => ExecuteBuyItemAction(zone),
        IMSActionKind.ForceUpdate => () => OpenAppStore(zone),
        IMSActionKind.SlotMachine => StartSlotMachine,
        IMSActionKind.ContestInfo => () => Popups.ShowContestInfo(Asked, close_delegate: null),
        IMSActionKind.PromoRoom => () => GoToPromoRoom(ValueOf(zone, index)?.Value),
        IMSActionKind.Album => () => ShowAlbum(Asked, StartingPage.Main),
        IMSActionKind.AlbumInfo => () => ShowAlbum(Asked, StartingPage.Info),
        IMSActionKind.AlbumGift => () => ShowAlbum(Asked, StartingPage.Gift),
        IMSActionKind.AlbumInventory => () => ShowAlbum(Asked, StartingPage.Inventory),
        IMSActionKind.VariantRoom => () => Popups.ShowVariantRoom(Asked, close_delegate: null),
        IMSActionKind.VariantRoomTables => () => OpenChildInVariantRoom(zone),
        IMSActionKind.PlayWithFriends => ShowPlayWithFriends,
        IMSActionKind.TrackingAuthorization => () => Popups.ShowIDFAAuthorizationPopup(isInvokedFromAction: true),
        IMSActionKind.Decks => () => Popups.ShowCardDeckSelectionPopup(Asked, newDeck: null),
        IMSActionKind.MiniGame => RummyMiniGameController.Instance.OpenMiniGame,
        IMSActionKind.Topical or IMSActionKind.TopicalSecond => () => NewTopicalsController.instance.OpenTopicalPopup(Asked),
        IMSActionKind.MiniGameInfo => RummyMiniGameController.Instance.OpenMiniGameInfo,
        IMSActionKind.QuestAward => QuestsController.Instance.ShowQuestAwardPopup,
        IMSActionKind.NotificationPermission => NotificationController.Instance.RequestNotificationsPermission,
        IMSActionKind.GemStoreForMiniGame => ShowGemStoreForMiniGame,
        IMSActionKind.SisterApps => RummyPopupManager.Instance.ShowRummyAppsPopup,
        _ => null,
    };

    private void OpenChild(IMSInteractionZone zone)
    {
        if (FirstChildOf(zone) is not { } child)
            return;
        child.OriginMetadata = zone.Metadata;
        ShowPopup(child, zone.AddModeRemove ? AddMode.ShowAndRemove : AddMode.ShowAndKeep, OpenType.ACTION);
    }

    private void OpenChildInVariantRoom(IMSInteractionZone zone)
    {
        if (FirstChildOf(zone) is { } child)
            Popups.ShowIMSOpenTableInVariantRoom(child);
    }

    private static void OpenUrl(IMSInteractionZone zone)
    {
        if (ValueOf(zone, 0) is not { } address)
            return;
        // The address is checked after decoding, so that an encoded scheme can't start a program.
        WebExternalController.Instance.OpenUrl(Uri.UnescapeDataString(address.Value));
        Popups.HidePopup();
    }

    private void OpenTable(IMSInteractionZone zone, int index)
    {
        if (Required(zone, zone.DynamicContent.Content, index, "content entry") is not { } table)
            return;
        HandleOpenTable(table, zone.QuestTableGraphic);
        zone.QuestTableGraphic = "";
    }

    /// <summary>A gift's button rests until the answer, which is shown once.</summary>
    private void ClaimBonus(IMSInteractionZone zone)
    {
        if (ValueOf(zone, 0) == null || !giftsUnderWay.Add(zone.Id))
            return;
        var askedFrom = Popups.GetOpenPopup;
        var sceneBefore = Host.Scenes.Active;
        // In the lobby the player may go on to something else meanwhile. A popup's button has no sign of its own, and would seem dead.
        var endWait = Popups.AwaitAnswer(zone.IsBanner ? LongestWaitingSeconds : LongestWaitingInPopup);
        BonusController.Instance.ClaimIMSBonus(zone, (success, awarded) =>
        {
            giftsUnderWay.Remove(zone.Id);
            endWait();
            if (success)
                PopupTiming.Instance.ShowAnswer(ShowGift);
            Popups.HidePopup(askedFrom);

            void ShowGift()
            {
                // After a match the mini-game no longer opens.
                var isWished = zone.Location == MiniGameGiftLocation && Host.Scenes.Active == sceneBefore;
                PopupClosedDelegate? closed = isWished ? RummyMiniGameController.Instance.OpenMiniGame : null;
                Popups.ShowGeneralBonusPopup(BonusTypes.GeneralBonus, AddMode.ShowAndKeep, closed, autoClose: true, awarded);
            }
        });
    }

    private static void ShowVideo(BonusTypes bonus, IMSInteractionZone zone) =>
        VideoAdController.Instance.ShowRewardedVideo(bonus, zone, callerName: nameof(ExecuteAction));

    private static void OpenAppStore(IMSInteractionZone zone)
    {
        if (!zone.IsForcedUpdate)
            Popups.HidePopup();
        VersionController.Instance.OpenAppStore();
    }

    private void StartSlotMachine()
    {
        MiniGameInitiated();
        Popups.RemoveAllPopups();
        Popups.HidePopup();
        SideGamesController.Instance.StartMiniGame(SideGames.Slot3);
    }

    /// <param name="which">"1" for the first promotional world, "2" for the last.</param>
    private void GoToPromoRoom(string? which)
    {
        var worlds = Store.Worlds ?? [];
        if (which == "1")
            GoToRoom(worlds.FindIndex(IsPromo) + 1);
        else if (which == "2")
            GoToRoom(worlds.FindLastIndex(IsPromo) + 1);

        static bool IsPromo(World world) => world.WorldType == World.WorldTypes.Promo;
    }

    private IMSInteractionZone? FirstChildOf(IMSInteractionZone zone)
    {
        if (Required(zone, zone.ChildIds, 0, "child") is not { } id)
            return null;
        var child = FindIZoneById(id);
        if (child == null)
            LoggerController.Warning($"The action of the zone '{zone.Id}' is skipped: the server has not sent its child '{id}'.");
        return child;
    }

    private static IMSActionValue? ValueOf(IMSInteractionZone zone, int index) => Required(zone, zone.Action.Values, index, "action value");

    /// <summary>Returns null, with a warning, for an entry that the server has left out.</summary>
    private static T? Required<T>(IMSInteractionZone zone, List<T> entries, int index, string what) where T : class
    {
        var entry = entries.ElementAtOrDefault(index);
        if (entry == null)
            LoggerController.Warning($"The action of the zone '{zone.Id}' is skipped: it has no {what} {index}.");
        return entry;
    }
}
