using common;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    /// <summary>Returns false while an animation at the table must not be covered by a popup. Null allows every click.</summary>
    public Func<bool>? ExternalAllowToClick { get; set; }

    /// <summary>What the footer's album button looks like, for the hint that points at it. Null if the album has no pictures of its own.</summary>
    public LobbyFooterView.AlbumIcon? AlbumButtonPictures { get; set; }

    public SearchingForPlayerPopup ShowGinSearchingForPlayers()
    {
        var gameNumber = (RummyModelManager.Instance.GetUser() as RummyUser)?.GetGamesPlayedInThisApp() + 1;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 1, gameNumber);
        return Show<SearchingForPlayerPopup>(AddMode.ShowAndRemove);
    }

    /// <summary>The notice goes when the table has been rebuilt.</summary>
    public void ShowGameStillRunning() => Show<AutoMessagePopup>(AddMode.ShowAndRemove, fill: notice =>
    {
        notice.OutlastsScene = true;
        notice.SetAllData("Your game is still running!\nTaking you back to your active table", time_to_close: 5, close_done: null, Depths.Notice);
    });

    public void ShowHowToPlayPopup()
    {
        if (ExternalAllowToClick?.Invoke() == false)
            return;
        if (MultiAppManager.GetApp() is var app and not MultiAppManager.App.None)
            Show<HowToPlayPopup>(AddMode.ShowAndRemove, template: $"HowToPlay{app}Popup");
        else
            LoggerController.Error("App is not set");
    }

    public GameRulesPopup ShowGameRules(AddMode addMode) => Show<GameRulesPopup>(addMode, fill: popup => popup.Init());

    public void ShowTableUnlockedOverlay(List<RummySitAndGoMatch> singleItems, PopupClosedDelegate? close_delegate)
    {
        if (!SkipWhileMetaIsBlocked(close_delegate))
            Show<OverlayTableUnlocked>(AddMode.DontShowIfPopupShown, close_delegate, popup => popup.SetData(singleItems));
    }

    public void ShowContentLocked(int minLevel) =>
        ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {minLevel}!", AddMode.ShowAndRemove);

    public void ShowRummyAppsPopup() => Show<RummyAppsPopup>(AddMode.ShowAndKeep);
}
