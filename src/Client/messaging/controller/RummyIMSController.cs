/*
 * Fills the hooks of the card game controller with rummy's lobby, popups and tables. The handlers
 * for decisions call these overrides, and hooks without a screen do nothing or log a warning.
 * HandleOpenTable does the most: it blocks repeated clicks, stores the match and connects to it
 * through the lobby, leaving a running game first.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.ims;
using cardGames.views.popups;
using common;
using common.ims.model;
using common.models;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace rummy.ims;

/// <summary>Leads messages to the screens of rummy. Some of the hooks stand for screens that this game doesn't have.</summary>
public class RummyIMSController : CardGamesIMSController
{
    private const double SecondsBetweenTables = 2;

    /// <summary>
    /// True for two seconds after a table click has been accepted. HandleOpenTable drops further
    /// clicks in that time.
    /// </summary>
    private bool m_duringTableClick;

    public static new RummyIMSController Instance => Singles.Get<RummyIMSController>();

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    public override void ExecuteAction(IMSInteractionZone zone, int actionParamIndex = 0)
    {
        if (zone is IMSInteractionZoneMESWrapper)
            LoggerController.Error("MES Action passed to Rummy. Rummy has only IMS something is wrong.");
        else
            base.ExecuteAction(zone, actionParamIndex);
    }

    /// <summary>A login stores its messages silently, so the views hear of them here.</summary>
    protected override void ListenToIMSEventOnLogin()
    {
        // The lobby is kept in a local, so the handler is removed from the same object that it was
        // added to.
        var lobby = LobbyController.Instance;
        lobby.OnLogin += AnnounceChange;
        AtEnd(() => lobby.OnLogin -= AnnounceChange);
    }

    /// <summary>
    /// The tab is ignored, so the decisions for invites, gifts and requests all open the same
    /// popup.
    /// </summary>
    protected override void ShowSocialPopup(AddMode addMode, SocialPopup.SocialTab? startingTab) => Popups.ShowSocialPopup(addMode);

    protected override void ShowProfile(AddMode addMode) => Popups.ShowPlayerProfile(addMode, editable: true);

    protected override void HandleOpenTable(JsonNode table, string felt)
    {
        if (m_duringTableClick)
            return;
        m_duringTableClick = true;
        // The block ends by time, whether or not the connection stands by then. It is scheduled
        // before the parsing, so a table that can't be read doesn't block later clicks for good.
        Delay(SecondsBetweenTables, () => m_duringTableClick = false, Clock.Real);
        Popups.RemoveAllFuturePopups();
        // The cast requires that the shared parser is rummy's own, and throws otherwise.
        var match = ((RummyModelParser)CardGamesCommManager.Parser).ParseRummyMatch(table);
        match.OverideTableGraphic = felt;
        RummyModelManager.Instance.Cached_single_matches[match.GetID() ?? ""] = match;
        // From within a game, Connect is handed to GoThroughLobby to be run from there. Elsewhere
        // it runs at once.
        if (AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game)
            GameController.Instance.GoThroughLobby(Connect);
        else
            Connect();

        void Connect() => LobbyController.Instance.ConnectToTable(match);
    }

    protected override void ShowDailyBonus(AddMode addMode)
    {
        // Opens nothing if there is no daily bonus or the player isn't entitled to it.
        if (RummyModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0) is { IsEntitled: true })
            Popups.ShowDailyPopup(addMode, () => LobbyController.Instance.LeftPanel?.UpdateBonusView());
    }

    protected override void LobbyFBLogin() => LobbyController.Instance.FBLogin(success =>
    {
        // The popup is hidden on success and on failure, and before the error is shown, so that
        // the error isn't the one hidden.
        Popups.HidePopup();
        if (!success)
            Popups.ShowErrorMessagePopup("Could not connect to facebook", stack_trace: "");
    });

    /// <summary>
    /// A decision to redeem a code ends here silently, while the hooks further down that call
    /// WarnOfMissing leave a warning.
    /// </summary>
    protected override void ShowRedeemBonus() { }

    protected override void GoToRoom(int room) { }

    protected override void MiniGameInitiated() { }

    protected override void UpdateCoinsText() => WarnOfMissing(nameof(UpdateCoinsText));

    protected override void ShowTrophy(AddMode addMode) => WarnOfMissing(nameof(ShowTrophy));

    protected override void SetLobbyIMSBanner(IMSInteractionZone zone) => WarnOfMissing(nameof(SetLobbyIMSBanner));

    protected override void HandleBuyUserInventoryItem(IMSActionValue value, string metadata, int cost) => WarnOfMissing(nameof(HandleBuyUserInventoryItem));

    private static void WarnOfMissing(string hook) => LoggerController.Warning(hook + " not implemented in rummy");
}
