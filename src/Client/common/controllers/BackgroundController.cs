using Engine;

namespace common;

/// <summary>Tells how long the app was in the background, and ends the session after a long absence.</summary>
public sealed class BackgroundController : Component
{
    private const double LobbyTimeoutSec = 300;
    private const double OtherScenesTimeoutSec = 180;

    private DateTimeOffset pauseTime;

    public double sessionTimeoutSec = LobbyTimeoutSec;
    public bool savePreferencesOnPause = true;

    public static BackgroundController Instance => Singles.Get<BackgroundController>();

    public event Action? OnGoingToBackground;

    /// <summary>Whether the session timed out, and how long the app was away.</summary>
    public event Action<bool, TimeSpan>? OnBackFromBackground;
    public event Action? OnSessionTimeout;

    /// <summary>How long the app may be away from the present scene.</summary>
    public double dynamicSessionTimeoutSec => BaseAsyncSceneLoader.Instance is { } loader
        ? loader.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby ? LobbyTimeoutSec : OtherScenesTimeoutSec
        : sessionTimeoutSec;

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
