using System.Collections;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.controllers;
using cardGames.quests;
using common;
using common.comm;
using common.controllers;
using common.facebook;
using common.models;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace rummy.controllers;

/// <summary>
/// Runs the login, fills the lobby and leads to the tables. It lives for the whole run and begins its work with the first lobby scene;
/// the lobby's views live for one visit, and are null in between.
/// </summary>
public sealed partial class LobbyController : Component
{
    private bool hasBegun;

    public static LobbyController Instance => Singles.Get<LobbyController>();

    /// <summary>Raised by every login, once its answer is stored.</summary>
    public event Action? OnLogin;

    /// <summary>Set by the scene loader.</summary>
    public bool IsLobbyScene { get; set; } = true;

    /// <summary>The tabs of the lobby's pages set these two, by the banners that the server has sent.</summary>
    public bool isJokersTabAvailable;
    public bool isVariantBannerTabAvailable;

    /// <summary>Where the player stood before the last match. The experience bar fills from there.</summary>
    public int OldLevel { get; set; }
    public long OldXP { get; set; }
    public long OldThreshold { get; set; }

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static RummyUser? Player => Store.GetUser() as RummyUser;

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private static LocalDataController Settings => LocalDataController.instance;

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        Host.Scenes.Loaded += OnSceneLoaded;
        AtEnd(() => Host.Scenes.Loaded -= OnSceneLoaded);
    }

    /// <summary>Logs in anew, from wherever the player is. That leads back to his match if it is still running.</summary>
    public void LoginAfterSessionTimeoutFromGameScene()
    {
        LoggerController.Write("session timeout during game or logged in on another device. showing welcome overlay");
        Popups.RemoveAllPopups();
        TableBannerView.Instance?.TurnOff();
        GameController.Instance.GoToLobby(ShowWelcomeOverlay, isReconnectFromGame: true);
    }

    /// <summary>A routine that ends with a notice as soon as the device has no network.</summary>
    public IEnumerator CheckConnection()
    {
        yield return Wait.While(() => Host.SystemServices.HasNetwork);
        Popups.ShowForceDisconnectedPopup(Command.Reason.SessionTimeOut);
        LoggerController.Write("Error. Check internet connection!");
    }

    /// <summary>The services may not be heard during a long match, in which the player is anything but inactive.</summary>
    private void OnSessionTimeout()
    {
        if (!PopupTiming.Instance.IsPlayerOccupied)
            Popups.ShowMessagePopup("You have been inactive for more than 60 minutes, please press OK to continue playing", AddMode.ShowAndRemove);
    }

    private static void Track(int funnelStep) => LoaderTrackerController.instance.TrackLoaderEvent(funnelStep, isCheckLastEventID: true);

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name != GameScenes.Lobby)
            return;
        arrival = Host.Time.Now;
        RebindLobbyMainPanelView(scene);
        if (!hasBegun)
            Begin();
    }

    private void Begin()
    {
        hasBegun = true;
        Track(4);
        LoggerController.Write("Lobby controller starting");
        Track(5);
        Host.Time.Scale = 1;
        FacebookController.Instance.FBBaseUrl = CardGamesCommManager.Instance.FbCanvasUrl;
        NotificationController.Instance.CancelProcessedNotifications();
        NotificationController.Instance.RequestNotificationsPermission();
        ListenToServices();
        // A game that was started without scenes may be logged in already.
        if (Player != null)
            return;
        RummyCommManager.Instance.StartLoginTimers();
        ShowWelcomeOverlay();
    }

    /// <summary>All of them last as long as this controller, so nothing is unsubscribed.</summary>
    private void ListenToServices()
    {
        BackgroundController.Instance.OnBackFromBackground += OnBackFromBackground;
        AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;
        LoginAsUserController.Instance.RunLoginAgain += LoginAfterSessionTimeoutFromGameScene;
        CardGamesCommManager.Instance.SessionTimeOut += OnSessionTimeout;
        // The view manager has subscribed before, so this popup replaces its message.
        CardGamesCommManager.Instance.Rest_Client.DuplicateLoginCallback += () =>
        {
            if (!Popups.IsPopupOfTypeGoingToBeShown<DisconnectPopup>())
                Popups.ShowForceDisconnectedPopup(Command.Reason.SessionTimeOut);
        };
        Settings.AddRemoteSettingsLoadedListener(() =>
        {
            // They may come so late that the login has filled the footer with defaults.
            if (Player != null)
                Footer?.RefreshAllButtons();
        });
        // These failures of a login never reach its completion.
        var rest = CardGamesCommManager.Instance.Rest_Client;
        rest.NetworkErrorCallback += _ => OnLoginFailed();
        rest.ConnectionTimeoutCallback += _ => OnLoginFailed();
        rest.BannedUserCallback += OnLoginFailed;
        rest.MaintainanceProcedureCallback += OnLoginFailed;
        rest.DuplicateLoginCallback += OnLoginFailed;
        CommManagerJava.Instance.Rest_Client.ClaimForgotten += LogInAtRest;
        VideoAdController.Instance.OnRewardedVideoServed += VideoRewardsBonus;
        VideoAdController.Instance.OnVideosNotAvailable += OnVideosNotAvailable;
        CardGamesCollectiblesController.Instance.OnCollectibleLobbyDataArrived += OnCollectibleDataArrived;
        QuestsController.Instance.OnQuestsDataReceived += _ => Lobby_view?.UpdateQuestData();
        NewTopicalsController.instance.OnTopicalsDataReceived += topical =>
        {
            RefreshTopicalData(topical);
            if (NewTopicalsController.instance.IsActive)
                ShowTopicalLobbyFTUE();
        };
        Store.ContestsLists.OnContestDataChanged += () => Lobby_view?.UpdateContestData();
    }

    private void OnBackButtonClicked()
    {
        if (!IsLobbyScene || AsyncSceneLoader.Instance.IsLoading || Popups.IsPopupShown || OverlaysManager.Instance is { IsOverlayShown: true } or { IsFirstTimeOverlaySeen: true })
            return;
        // What the player waits for would cover the question at once.
        if (Popups.IsWaitingIndicationOn())
            return;
        var question = $"Are you sure you want to leave {MultiAppManager.GetApp()}?";
        Popups.ShowQuestionPopup(AddMode.ShowAndRemove, title: null, question, "Stay", "Leave", yes_action: null, no_action: Host.Quit);
    }

    private void OnBackFromBackground(bool isSessionTimeout, TimeSpan timeAway)
    {
        // A long absence removes all popups, also the one from which a failed login would have been tried again.
        if (isSessionTimeout && IsLoggingIn && IsWaitingForAdmission)
            ShowWelcomeOverlay();
        if (!IsLobbyScene || IsLoggingIn)
            return;
        if (isSessionTimeout)
        {
            // The new login takes it.
            ExternalParamsManager.Instance.Init();
            LoggerController.Write("Session timeout or bonus code on back from background: " + ExternalParamsManager.Instance.WaitingBonus);
            OverlaysManager.Instance.HideAllOverlays();
            LoginAfterSessionTimeoutFromGameScene();
        }
        else
        {
            ClaimWaitingCode();
        }
    }

    /// <summary>Looks for a bonus code that has come since the login. One that comes while the player sits at a table waits for his return.</summary>
    private void ClaimWaitingCode()
    {
        ExternalParamsManager.Instance.Init();
        var code = ExternalParamsManager.Instance.GetBonus() ?? NotificationController.Instance.getBonusCodeFromLocalNotification();
        if (!string.IsNullOrEmpty(code))
            ClaimGeneralBonus(code);
    }

    /// <summary>A code whose claim gets lost waits for the next return to the lobby.</summary>
    private void ClaimGeneralBonus(string token) => BonusController.Instance.ClaimBonus(
        Bonus.BonusTypes.GeneralBonus,
        token: token,
        showErrorMessage: false,
        isRedeem: true,
        unanswered: _ => ExternalParamsManager.Instance.WaitingBonus = token,
        claimedDelegate: (success, awarded) =>
        {
            if (success)
                PopupTiming.Instance.Owe(
                    () => Popups.ShowGeneralBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndRemove, close_delegate: null, autoClose: true, awarded),
                    comesOnce: true);
        });
}
