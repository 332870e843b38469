using System.Collections;
using cardGames.models;
using common;
using common.utils;
using Engine;

namespace cardGames.piggy.controllers;

// The one countdown to the end of an awake piggy. It follows the wall clock, and fetches the piggy when it has run out.
public sealed partial class PiggyController
{
    /// <summary>Sums of steps miss whole seconds by a rounding error.</summary>
    private const double Slack = 1e-3;

    private Routine? countdown;
    private Engine.Timer? waking;

    /// <summary>Raised when the countdown has run out.</summary>
    public event Action? StopReadingTimer;

    /// <summary>The countdown as text.</summary>
    public string timer_caption { get; private set; } = "";

    public bool isUITimerFinished { get; private set; } = true;

    /// <summary>The time left; zero without an awake piggy. Reading it starts a countdown that is idle.</summary>
    public TimeSpan Timer
    {
        get
        {
            if (isUITimerFinished || Piggy is not { IsAsleep: false })
                RestartCountdown();
            return Piggy is { IsAsleep: false } piggy && piggy.TimeLeft > TimeSpan.Zero ? piggy.TimeLeft : TimeSpan.Zero;
        }
    }

    private void FollowBackground()
    {
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += Pause;
        background.OnBackFromBackground += Resume;
        AtEnd(() =>
        {
            background.OnGoingToBackground -= Pause;
            background.OnBackFromBackground -= Resume;
        });

        void Pause() => countdown?.Stop();

        void Resume(bool sessionTimedOut, TimeSpan timeAway)
        {
            if (!isUITimerFinished)
                RestartCountdown();
        }
    }

    private void RestartCountdown()
    {
        StopCountdown();
        if (Piggy is not { IsAsleep: false } piggy)
            return;
        isUITimerFinished = false;
        countdown = Run(CountDown(piggy));
    }

    private void StopCountdown()
    {
        countdown?.Stop();
        countdown = null;
        isUITimerFinished = true;
    }

    private IEnumerator CountDown(UserPiggyData piggy)
    {
        while (piggy.TimeLeft.TotalSeconds is > Slack and var left)
        {
            var shown = Math.Floor(left - Slack);
            ShowSeconds(shown);
            yield return Wait.Seconds(left - shown, Clock.Real);
        }
        ShowSeconds(0);
        // By then the server's piggy has ended too. If it hasn't, its answer starts this wait again.
        yield return Wait.Seconds(1, Clock.Real);
        isUITimerFinished = true;
        Host.Raise(StopReadingTimer);
        RefreshPiggy();
    }

    /// <summary>The server has a new piggy when the rest of this one is over.</summary>
    private void AwaitWaking(UserPiggyData piggy)
    {
        waking?.Cancel();
        if (piggy is { IsAsleep: true, EndDateInterval: > 0 })
            waking = Delay(piggy.EndDateInterval + 1, RefreshPiggy, Clock.Wall);
    }

    private void ShowSeconds(double seconds) => timer_caption = DateUtils.TimespanTo48HoursDate(TimeSpan.FromSeconds(seconds));
}
