/*
 * Joins the server's messages to the store, the popups and the models of a card game. ParseIMSData
 * takes the cashier out of a delivery, then lets the base class merge events and zones and
 * announce the change. The abstract hooks are filled in by the class of one game, and the decision
 * table calls many of them to open that game's screens. The static helpers open what needs no such
 * hook, such as the cashier and the piggy offer.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.comm;
using common.ims;
using common.ims.model;
using Engine;
using rummy.controllers;

namespace cardGames.ims;

/// <summary>Says what the server's decisions, templates and actions mean in a card game. The screens of one game are left to its hooks.</summary>
public abstract partial class CardGamesIMSController : IMSController
{
    /// <summary>
    /// Location codes, compared with a zone's Location. Of these, "L1" can hold several banners at
    /// once, sorted by their order. At the others AddBannerByLocation replaces the banner that was
    /// there.
    /// </summary>
    public const string BANNER_LOBBY_LEFT = "L1";
    public const string BANNER_HEADER_BUY = "H1";
    public const string BANNER_HEADER_RIGHT_BUTTON = "H2";
    public const string BANNER_HEADER_LEFT_BUTTON = "H3";
    public const string BANNER_HEADER_END_GAME_OFFER = "H4";
    public const string BANNER_FOOTER_SPECIAL_ROOM = "F1";
    public const string BANNER_END_GAME_UPPER = "E1";
    public const string BANNER_END_GAME_SIDE = "E2";
    /// <summary>
    /// A template code, not a location: PopupOf compares it with a zone's TemplateId.
    /// </summary>
    public const string IMS_AVATAR_PO_TEMPLATE = "APO";

    private const double ShortPause = .1;

    public static new CardGamesIMSController Instance => Singles.Get<CardGamesIMSController>();

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static ModelManager Store => ModelManager.Instance;

    protected override void OnStarted() => ListenToIMSEventOnLogin();

    public override void ParseIMSData(JsonObject? imsJson, bool fireChangeEvent)
    {
        // The cashier comes first: the best-offer banner reads it when the change is announced. A damaged one leaves the old in place.
        var json = imsJson?["bPe"];
        // An overtaken delivery must not bring back an older cashier. If number 5 arrives after
        // number 7, the cashier of 7 stays, though the base class still merges the events of 5.
        // The null check comes first, so imsJson is known to exist when IsOvertaken reads it.
        if (Answers.TryRead(json != null && !IsOvertaken(imsJson!), () => CardGamesCommManager.Parser.ParseCashier(json), out var cashier))
            Store.SetCashier(cashier);
        base.ParseIMSData(imsJson, fireChangeEvent);
    }

    /// <summary>
    /// Without the setting the address is empty, and Post then sends nothing.
    /// </summary>
    public override string GetImpressionsTrackingURL() => LocalDataController.instance.GetSetting("IMS.TrackingUrl.Impressions", "");

    public override string GetClicksTrackingURL() => LocalDataController.instance.GetSetting("IMS.TrackingUrl.Clicks", "");

    protected abstract void ListenToIMSEventOnLogin();

    protected abstract void UpdateCoinsText();

    protected abstract void ShowSocialPopup(AddMode addMode, SocialPopup.SocialTab? startingTab);

    protected abstract void ShowProfile(AddMode addMode);

    protected abstract void ShowRedeemBonus();

    protected abstract void ShowTrophy(AddMode addMode);

    protected abstract void SetLobbyIMSBanner(IMSInteractionZone zone);

    protected abstract void GoToRoom(int room);

    protected abstract void MiniGameInitiated();

    protected abstract void HandleOpenTable(JsonNode table, string felt);

    protected abstract void ShowDailyBonus(AddMode addMode);

    protected abstract void HandleBuyUserInventoryItem(IMSActionValue value, string metadata, int cost);

    protected abstract void LobbyFBLogin();

    private static void ShowStore(AddMode addMode, OpenType openType = OpenType.OTHER) =>
        Popups.ShowCashierIMSPopup(addMode, openGemsStore: false, openGemsStoreFromMiniGame: false, openType);

    /// <summary>
    /// The pattern also fails for null, so callers need not check whether there is a piggy.
    /// </summary>
    private static void ShowPiggyOffer()
    {
        if (Store.GetPiggy() is { PiggyState: not PiggyState.Cooldown })
            Popups.ShowPiggyOfferPopup(close_delegate: null);
    }

    private static void ShowPlayWithFriends() => LoggerController.Warning("A message asks for the popup for playing with friends, which this game doesn't have.");

    /// <summary>
    /// The mini game is opened right after the store is requested, without waiting for the player
    /// to close the store.
    /// </summary>
    private static void ShowGemStoreForMiniGame()
    {
        Popups.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: true, openGemsStoreFromMiniGame: true, OpenType.OTHER);
        RummyMiniGameController.Instance.OpenMiniGame();
    }
}
