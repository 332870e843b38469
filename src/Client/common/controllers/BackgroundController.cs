using Engine;

namespace common;

/// <summary>Raises events when the app goes to the background and returns, and times the session out after a long absence.</summary>
public sealed class BackgroundController : Component
{
    private const double LobbyTimeoutSec = 300;
    private const double OtherScenesTimeoutSec = 180;

    private DateTimeOffset pauseTime;

    public double sessionTimeoutSec = LobbyTimeoutSec;
    public bool savePreferencesOnPause = true;

    public static BackgroundController Instance => Singles.Get<BackgroundController>();

    public event Action? OnGoingToBackground;

    /// <summary>Raised on return, with whether the session has timed out and how long the app was away.</summary>
    public event Action<bool, TimeSpan>? OnBackFromBackground;

    public event Action? OnSessionTimeout;

    /// <summary>The seconds in the background after which the session times out, in the current scene.</summary>
    public double dynamicSessionTimeoutSec => Singles.Find<BaseAsyncSceneLoader>()?.CurrentScene switch
    {
        null => sessionTimeoutSec,
        BaseAsyncSceneLoader.ActiveScene.Lobby => LobbyTimeoutSec,
        _ => OtherScenesTimeoutSec,
    };

    protected override void OnCreated()
    {
        Singles.First(this);
        pauseTime = Host.Time.Now;
        Host.BackgroundChanged += ChangePause;
        AtEnd(() => Host.BackgroundChanged -= ChangePause);
    }

    public void ForceSessionTimeout()
    {
        LoggerController.Write("Session timed out");
        Host.Raise(OnSessionTimeout);
    }

    private void ChangePause(bool isPaused)
    {
        if (isPaused)
            Pause();
        else
            Resume();
    }

    private void Pause()
    {
        pauseTime = Host.Time.Now;
        LoggerController.Write($"Application paused, time: {pauseTime.LocalDateTime}");
        if (savePreferencesOnPause)
            Host.Preferences.Flush();
        Host.Raise(OnGoingToBackground);
    }

    private void Resume()
    {
        var now = Host.Time.Now;
        var timeAway = now - pauseTime;
        pauseTime = now;
        LoggerController.Write($"Application resumed, time: {now.LocalDateTime}, interval: {timeAway.TotalSeconds} sec");
        var timedOut = timeAway.TotalSeconds >= dynamicSessionTimeoutSec;
        Host.Raise(OnBackFromBackground, timedOut, timeAway);
        if (timedOut)
            ForceSessionTimeout();
    }
}
