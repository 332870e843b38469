using cardGames;
using cardGames.comm;
using common;
using common.apple;
using common.comm;
using common.controllers;
using common.google;
using platform;
using rummy.views;
using rummy.views.overlays;

namespace rummy.controllers;

/// <summary>The login up to the server's answer: a chain in which each step starts the next from its completion.</summary>
public sealed partial class LobbyController
{
    /// <summary>Seconds that the settings have to arrive. Whoever reads them at the report gets the defaults if they haven't.</summary>
    private const double SettingsHeadStart = 1;

    private const string SeenLobbyKey = "LoaderTracking_seen_lobby";

    private WelcomeOverlay? m_welcome_overlay;

    /// <summary>Counts the chains of this run. The completions of all but the latest do nothing.</summary>
    private int chain;

    /// <summary>True from a login request until an answer lets the player in, so also while a popup reports its failure.</summary>
    public bool IsWaitingForAdmission { get; private set; }

    /// <summary>True while the welcome overlay covers the screen.</summary>
    public bool IsLoggingIn => m_welcome_overlay != null;

    /// <summary>Opens the welcome overlay and starts the login from its beginning. A login that is under way ends.</summary>
    public void ShowWelcomeOverlay()
    {
        AbandonLogin();
        m_welcome_overlay = RummyOverlaysManager.Instance.ShowWelcomeOverlay(close_delegate: null);
        Reach(.55f, funnelStep: 6);
        Delay(SettingsHeadStart, InThisChain(() => IdentifyDevice(InThisChain(LoadAvatars))));
        Run(WorldViewManager.Instance.Prepare());
    }

    /// <summary>The first two steps of a login, which need no screen: finds the device's id and reports the settings to their listeners.</summary>
    public static void IdentifyDevice(Action? then = null)
    {
        Track(7);
        StateController.Instance.CalcDeviceIdAsync(() =>
        {
            Track(8);
            // This does not wait for the download. Settings that arrive later are reported once more.
            Settings.LoadRemoteConfig(_ =>
            {
                Track(9);
                then?.Invoke();
            });
        });
    }

    /// <summary>Goes on once it is known how the player comes in: as a guest, or with an account that is signed in.</summary>
    public void ContinueLogin()
    {
        Reach(.75f, funnelStep: 12);
        NoteLostAccount();
        if (!Facebook.IsLoggedIn())
        {
            AppleController.Instance.SignInWithApple(InThisChain<AppleData?>(LoginWithAppleData).Invoke, signinRequest: false);
            return;
        }
        StateController.Instance.SetSignedInProvider(SignInProviders.Facebook);
        LoggerController.Write("User is already logged in to facebook");
        FetchProfile();
        RequestFriends();
    }

    public void LoginWithAppleData(AppleData? appleData) => SendLogin(DescribeLogin(appleData), finish: null);

    private void AbandonLogin()
    {
        chain++;
        GameController.Instance.AbandonReturn();
        PopupTiming.Instance.ForgetDebts();
        IsWaitingForAdmission = false;
        TellFacebookCaller(false);
        // Its answer would replace the user and the token of the next login.
        if (CardGamesCommManager.Instance.LoginToken == RestClient.INVALID_LOGIN_TOKEN)
            CardGamesCommManager.Instance.Rest_Client.CancelSendRequest();
        CloseWelcomeOverlay();
    }

    private void CloseWelcomeOverlay()
    {
        if (m_welcome_overlay != null)
            OverlaysManager.Instance.HideOverlay(m_welcome_overlay);
        m_welcome_overlay = null;
    }

    private Action InThisChain(Action step)
    {
        var guarded = InThisChain<bool>(_ => step());
        return () => guarded(true);
    }

    private Action<T> InThisChain<T>(Action<T> step)
    {
        var own = chain;
        return result =>
        {
            if (own == chain)
                step(result);
        };
    }

    private void Reach(float progress, int funnelStep)
    {
        m_welcome_overlay?.UpdateProgress(progress);
        Track(funnelStep);
    }

    private void LoadAvatars()
    {
        m_welcome_overlay?.UpdateProgress(.6f);
        MAvatarController.Instance.Init(InThisChain<bool>(_ => InitSocialNetwork()));
    }

    private void InitSocialNetwork()
    {
        Reach(.65f, funnelStep: 10);
        Facebook.InitFB(InThisChain(FBInitDone).Invoke, Settings.GetSettingAsBool("AskForUserFriendsFBPermission", true));
    }

    private void FBInitDone()
    {
        Reach(.7f, funnelStep: 11);
        if (Host.Preferences.Has(GoogleController.GoogleIdKey) || Host.Preferences.Has(GoogleController.FakeGoogleIdKey))
        {
            Google.SilentLogin(InThisChain(ContinueLogin));
        }
        else if (HasChosenWayIn() || Settings.GetSettingAsBool("BlockWelcomeButtons", false))
        {
            ContinueLogin();
        }
        else
        {
            m_welcome_overlay!.ShowButtons();
            m_welcome_overlay.CountdownToGuestLogin();
        }
    }

    // The program may have ended between a sign-in with the social network and the login, which stores the provider.
    private bool HasChosenWayIn() => Host.Preferences.GetInt(SeenLobbyKey) == 1 || StateController.Instance.GetSignedInProvider() != "" || Facebook.IsLoggedIn();

    /// <summary>Names every account that is signed in. By the device alone the server finds its guest, who may be another player.</summary>
    private static LoginData DescribeLogin(AppleData? apple)
    {
        var device = StateController.Instance;
        return new(device.GetDeviceId(), device.GetVendorId(), device.GetPlatformCode(), VersionController.GetCurrentVersionCode())
        {
            Facebook = Facebook.UserFacebookData,
            Apple = apple,
            Google = Google.GoogleData,
            TrackingInfo = TrackingManager.Instance.GetTrackingInfo(),
            BonusToken = ExternalParamsManager.Instance.WaitingBonus ?? NotificationController.Instance.getBonusCodeFromLocalNotification(),
            FbMessengerId = ExternalParamsManager.Instance.GetParam(ExternalParamsManager.MESSENGER_ID_PARAM, deleteAfterGet: true),
            AttStatus = TrackingManager.Instance.GetATTAuthorizationStatus(),
        };
    }

    /// <param name="finish">Runs within the set-up after a success. After a refusal it waits, since the popup logs in again; the social button's caller does not.</param>
    private void SendLogin(LoginData data, Action? finish)
    {
        m_welcome_overlay?.UpdateProgress(.8f);
        IsWaitingForAdmission = true;
        CoverLobby();
        var complete = InThisChain<LoginResult?>(result => LoginCompleted(data, result, finish));
        CardGamesCommManager.Instance.Login(data, (_, result) => complete(result), InThisChain(ReportMaintenance));
    }

    /// <summary>For a login that is being sent: whoever sat down before its end would be taken out of his match.</summary>
    public void CoverLobby()
    {
        if (!IsLoggingIn)
            Popups.ShowWaitingIndication(this, true);
    }

    private void ReportMaintenance()
    {
        OnLoginFailed();
        Popups.ShowMaintenancePopup();
    }

    private void OnLoginFailed()
    {
        if (!IsWaitingForAdmission)
            return;
        Popups.ShowWaitingIndication(this, false);
        TellFacebookCaller(false);
    }

    private void LoginCompleted(LoginData sent, LoginResult? result, Action? finish)
    {
        Track(17);
        if (result == null)
        {
            OnLoginFailed();
            // A new request, because the server gives a repeated one the answer of the first.
            ViewManager.Instance.ShowNetworkError(tryAgain: InThisChain(() => SendLogin(sent, finish)));
            LoggerController.Instance.SendLogDataToServer("LoginFailed", "login has failed", LogLocal: true);
            return;
        }
        IsWaitingForAdmission = false;
        // The server remembers the code from now on, until it is claimed.
        if (ExternalParamsManager.Instance.WaitingBonus == sent.BonusToken)
            ExternalParamsManager.Instance.WaitingBonus = null;
        NoteFreshness();
        var user = result.User;
        Reach(.85f, funnelStep: 18);
        LoggerController.Write("Login success");
        TellCrashReporter("userId", user.GetID());
        var setUp = InThisChain(() => PostLoginSetup(result, finish));
        if (user.IsNeverPlayedInAnyApp())
            setUp();
        else
            ServerPlayerStateController.Instance.GetAll(setUp);
    }

    private static void TellCrashReporter(string key, int value) =>
        Instance.Host.Guard(() => Platform.Current.CrashReporter.SetMetadata(key, value.ToString()), Instance, $"telling the crash reporter '{key}'");
}
