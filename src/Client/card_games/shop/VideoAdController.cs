using System.Collections;
using System.Runtime.CompilerServices;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;
using Engine;
using platform;

namespace common.controllers;

/// <summary>The game's one gateway to adverts: videos that earn a bonus, and interstitials, for which the game stands still.</summary>
public sealed class VideoAdController : Component
{
    private const string Placement = "DefaultRewardedVideo";
    private const double LongestWaitingSeconds = 15;

    private Action<bool>? m_onInterstitialServed;
    private Action? m_onInterstitialStarted;
    private Action<bool>? m_onCapReady;
    private bool m_capReady;

    /// <summary>Ends the wait for the reward of the video that was watched last.</summary>
    private Action? endWait;

    private bool loadsAfterBackground;
    private Bonus.BonusTypes m_lastVideoBonusType;
    private IMSInteractionZone? m_lastOriginIZone;

    public static VideoAdController Instance => Singles.Get<VideoAdController>();

    /// <summary>The popup in which the player has asked for the latest video.</summary>
    public PopupBase? AskedFrom { get; private set; }

    /// <summary>Set before the component is created.</summary>
    public IAdMediation Mediation { get; set; } = null!;

    /// <summary>Raised when a video has been watched to its end, with the bonus and the zone of the latest one that was started.</summary>
    public event Action<Bonus.BonusTypes, IMSInteractionZone?>? OnRewardedVideoServed;

    /// <summary>Raised when a video could not start, unless that was the second try.</summary>
    public event Action<Bonus.BonusTypes, IMSInteractionZone?>? OnVideosNotAvailable;

    /// <summary>Each login clears it, because the agent belongs to one user.</summary>
    public bool isAgentInitialized { get; set; }

    public bool VideosAreAvailable { get; private set; }

    public bool InterstitialsAreAvailable { get; private set; }

    /// <inheritdoc cref="IAdMediation.IsBusy"/>
    public bool IsBusy => Mediation.IsBusy;

    protected override void OnCreated()
    {
        Singles.Newest(this);
        // The mediation lasts as long as this controller. Subscribing at each login would reward one video several times.
        Mediation.SegmentReceived += OnSegmentReceived;
        Mediation.VideoAvailabilityChanged += OnVideoAvailabilityChanged;
        Mediation.VideoWatched += AwaitReward;
        Mediation.VideoRewarded += OnVideoRewarded;
        Mediation.VideoShowFailed += OnVideoShowFailed;
        Mediation.LoginRefused += OnLoginRefused;
        Mediation.InterstitialReady += () => InterstitialsAreAvailable = true;
        Mediation.InterstitialLoadFailed += OnInterstitialLoadFailed;
        Mediation.InterstitialShowFailed += OnInterstitialShowFailed;
        Mediation.InterstitialOpened += OnInterstitialOpened;
        Mediation.InterstitialClosed += OnInterstitialClosed;
    }

    protected override void OnStarted()
    {
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += Pause;
        background.OnBackFromBackground += VideoBackFromBackground;
        AtEnd(() =>
        {
            background.OnGoingToBackground -= Pause;
            background.OnBackFromBackground -= VideoBackFromBackground;
        });
    }

    public void InitAgentForRewardedVideo(CommonUser user)
    {
        LoggerController.Write("Initializing the ad mediation agent");
        if (isAgentInitialized)
            return;
        var customs = new Dictionary<string, string> { ["uvs_level"] = $"{user.Uvs_level}", ["activity_level"] = $"{user.Activity_level}" };
        var registered = DateUtils.GetUserTimeStampViaDaysFromReg(user.Days_from_reg);
        var segment = new AdSegment($"{user.GetID()}", user.GetLevel(), user.User_type == CommonUser.UserType.Paying, registered, customs);
        m_capReady = false;
        Mediation.Init(MultiAppManager.AppModel?.IDS.AdMediationAndroidAppKey ?? "", segment, CommManager.Instance.LoginToken ?? "");
        isAgentInitialized = true;
    }

    public void InitInterstitials(CommonUser user)
    {
        loadsAfterBackground = true;
        if (!isAgentInitialized)
            InitAgentForRewardedVideo(user);
        Mediation.LoadInterstitial();
    }

    public bool IsRewardedVideoCapped() => Mediation.IsPlacementCapped(Placement);

    /// <param name="OnCapReady">Gets whether videos are capped, as soon as that is known. There is one waiter: a later call replaces it.</param>
    public void WaitOnVideoPlacementCapReady(Action<bool> OnCapReady)
    {
        if (m_capReady)
            OnCapReady(IsRewardedVideoCapped());
        else
            m_onCapReady = OnCapReady;
    }

    public void ShowRewardedVideo(Bonus.BonusTypes bonusTypes, IMSInteractionZone? originIzone, bool isRetryAfterNotAvailable = false,
        [CallerMemberName] string callerName = "", [CallerLineNumber] int callerLine = 0)
    {
        LoggerController.Write($"A rewarded video is asked for by {callerName}, line {callerLine}");
        if (IsBusy)
        {
            // The last one may still have to be confirmed, and its reward is that of the bonus for which it was watched.
            AwaitReward();
            return;
        }
        if (!isRetryAfterNotAvailable)
            AskedFrom = PopupManager.Instance.GetOpenPopup;
        if (IsRewardedVideoCapped())
        {
            LoggerController.Warning($"Rewarded Video Capped For Placement : {Placement}, Will Not Play Rewarded Video");
        }
        else if (!isAgentInitialized || !VideosAreAvailable)
        {
            LoggerController.Warning($"No rewarded video can be played. Agent initialized: {isAgentInitialized}, videos available: {VideosAreAvailable}");
        }
        else
        {
            m_lastVideoBonusType = bonusTypes;
            m_lastOriginIZone = originIzone;
            LoggerController.Write("Showing rewarded video on placement: " + Placement);
            Mediation.ShowRewardedVideo(Placement);
            return;
        }
        if (!isRetryAfterNotAvailable)
            Host.Raise(OnVideosNotAvailable, bonusTypes, originIzone);
    }

    /// <summary>Stops game time until the interstitial has closed or failed. The caller checks <see cref="InterstitialsAreAvailable"/> first.</summary>
    /// <param name="OnInterstitialClosed">Gets whether it was shown.</param>
    public void ShowInterstitial(Action<bool>? OnInterstitialClosed, Action? OnInterstitialStarted)
    {
        if (!isAgentInitialized)
        {
            OnInterstitialClosed?.Invoke(false);
            return;
        }
        // Whoever waits for another one would not hear of its end any more.
        EndInterstitial(wasShown: false);
        m_onInterstitialServed = OnInterstitialClosed + (_ => Host.Time.Scale = 1);
        m_onInterstitialStarted = OnInterstitialStarted;
        ReportInterstitial(videoStart: 0, status: 1);
        Mediation.ShowInterstitial();
        StopTime();
        SoundsController.Instance.CleanAllSFXChannels();
    }

    public void testInterstitial() => ShowInterstitial(OnInterstitialClosed: null, OnInterstitialStarted: null);

    /// <summary>A routine that shows an interstitial two frames later.</summary>
    public IEnumerator Startintertitaldelay()
    {
        yield return Wait.Step;
        yield return Wait.Step;
        testInterstitial();
    }

    public void StopTime() => Host.Time.Scale = 0;

    private static void ReportInterstitial(int videoStart, int status, string? error = null) =>
        CommManager.Instance.VideoImpression(ModelManager.Instance.GetUser()?.GetID() ?? 0, videoStart, status, iZone: null, error);

    private void Pause() => Mediation.SetPaused(true);

    private void VideoBackFromBackground(bool sessionTimeout, TimeSpan away)
    {
        Mediation.SetPaused(false);
        if (loadsAfterBackground)
            Mediation.LoadInterstitial();
    }

    private void OnSegmentReceived(string segment)
    {
        LoggerController.Write("The ad mediation has placed the player in the segment: " + segment);
        m_capReady = true;
        var waiter = m_onCapReady;
        m_onCapReady = null;
        waiter?.Invoke(IsRewardedVideoCapped());
    }

    private void OnVideoAvailabilityChanged(bool areAvailable)
    {
        VideosAreAvailable = areAvailable;
        LoggerController.Write("Rewarded video availability changed to: " + areAvailable);
    }

    private void AwaitReward()
    {
        endWait?.Invoke();
        endWait = CardGamesPopupManager.Instance.AwaitAnswer(LongestWaitingSeconds);
    }

    private void OnVideoShowFailed(AdError error)
    {
        endWait?.Invoke();
        LoggerController.Warning($"Cannot play rewarded video. Error: {error.Description} ,Code: {error.Code}");
    }

    private void OnLoginRefused(string token)
    {
        endWait?.Invoke();
        // The game may have logged in again itself.
        if (token == CommManager.Instance.LoginToken)
            CardGamesCommManager.Instance.Rest_Client.ReportDuplicateLogin();
    }

    private void OnVideoRewarded(string placement)
    {
        endWait?.Invoke();
        LoggerController.Write("Rewarded video shown on: " + placement);
        Host.Raise(OnRewardedVideoServed, m_lastVideoBonusType, m_lastOriginIZone);
    }

    private void OnInterstitialLoadFailed(AdError error)
    {
        LoggerController.Write($"The interstitial could not be loaded: {error}");
        InterstitialsAreAvailable = false;
        EndInterstitial(wasShown: false);
    }

    private void OnInterstitialShowFailed(AdError error)
    {
        LoggerController.Write($"The interstitial failed to show: {error}");
        ReportInterstitial(videoStart: 0, status: 0, error.Description);
        EndInterstitial(wasShown: false);
    }

    private void OnInterstitialOpened()
    {
        var started = m_onInterstitialStarted;
        m_onInterstitialStarted = null;
        started?.Invoke();
    }

    private void OnInterstitialClosed()
    {
        InterstitialsAreAvailable = false;
        Mediation.LoadInterstitial();
        ReportInterstitial(videoStart: 1, status: 1);
        EndInterstitial(wasShown: true);
    }

    /// <summary>Each part of the callback is guarded, so time runs again also if the caller's part fails.</summary>
    private void EndInterstitial(bool wasShown)
    {
        var served = m_onInterstitialServed;
        m_onInterstitialServed = null;
        Host.Raise(served, wasShown);
    }
}
