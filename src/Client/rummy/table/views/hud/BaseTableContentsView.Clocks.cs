using System.Collections;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// The countdown between rounds, and the measurement of the deal.
public abstract partial class BaseTableContentsView
{
    private const double FadeBeforeDeal = .4;

    /// <summary>The plate of the countdown and of timeless messages.</summary>
    public Node textTimer = null!;
    public Text roundStartsText = null!;
    public Text roundStartsTimerText = null!;

    private float dealAnimationTime = 8;
    private Routine? dealMeasurement;
    private Routine? countdown;
    private Tween? countdownFade;
    private int secondsToNextRound;

    /// <summary>Seconds that the last deal took. The server's clock for the first turn has been running meanwhile.</summary>
    public float GetDealAnimationTime() => dealAnimationTime;

    /// <summary>Starts measuring the deal, until the table leaves that state.</summary>
    /// <param name="secondsBefore">How long ago the cards have come, if the screen has opened since.</param>
    public void MitigateDealAnimationTime(float secondsBefore = 0)
    {
        dealMeasurement?.Stop();
        dealMeasurement = Run(MeasureDealAnimationTime(secondsBefore));
    }

    /// <summary>Shows a message in place of the countdown.</summary>
    public void ShowTimelessTimer(string message)
    {
        countdown?.Stop();
        ShowTextTimer();
        roundStartsText.Node.Active = false;
        roundStartsTimerText.Content = message;
        LoggerController.Write("showing timeless timer. if not seen, then handling wrong");
    }

    /// <summary>The last step of a round's end. It never reports itself done. After a long end there may be nothing left to count.</summary>
    public void ShowCountdownPanel()
    {
        if (Table.State == RummyGameState.EndRound && !GameController.Instance.IsSettled && secondsToNextRound > 0)
            ShowTextTimer();
    }

    /// <param name="remainingTime">Seconds; -1 for the table's delay between rounds.</param>
    /// <param name="startShown">If false, it counts unseen until <see cref="ShowCountdownPanel"/>.</param>
    public void StartCountDownToNextRound(int remainingTime, bool startShown)
    {
        timerView.StopTimer();
        textTimer.Active = false;
        if (startShown)
            ShowTextTimer();
        countdown?.Stop();
        // A HUD that was opened for a match that is over follows no table, but the match's last message still starts the countdown.
        var current = Store.GetTable()!;
        countdown = Run(CountDown(remainingTime == -1 ? current.DelayBetweenRounds : remainingTime, current.GetRoundNumber()));
    }

    public void StopCountDownToNextRound()
    {
        countdown?.Stop();
        textTimer.Active = false;
    }

    private void ShowTextTimer()
    {
        countdownFade?.Cancel();
        textTimer.GetOrAdd<Group>().Opacity = 1;
        textTimer.Active = true;
        // After a last round without a winner another one follows, so the note that it was the last has to go.
        maxRoundsReachedText.Active = false;
    }

    private IEnumerator MeasureDealAnimationTime(float secondsBefore)
    {
        dealAnimationTime = secondsBefore;
        yield return Wait.Step;
        while (table?.State == RummyGameState.Deal)
        {
            dealAnimationTime += (float)Host.Time.RealStep;
            yield return Wait.Step;
        }
    }

    private IEnumerator CountDown(int seconds, int round)
    {
        var isFinalNext = Store.ActiveRummyMatch?.NumOfRounds == round + 1;
        roundStartsText.Node.Active = true;
        roundStartsText.Content = isFinalNext ? "final round in:" : "next round in:";
        for (secondsToNextRound = seconds; secondsToNextRound >= 0; secondsToNextRound--)
        {
            roundStartsTimerText.Content = $"{secondsToNextRound} sec";
            // Where the loser's hand lies open, the deal comes at 0 and clears the table at once.
            if (secondsToNextRound == 1 && Node.GetAbove<TableView>()?.LoserCardView is { } reveal)
            {
                yield return Wait.Seconds(1 - FadeBeforeDeal, Clock.Real);
                reveal.FadeOut(FadeBeforeDeal);
                countdownFade = textTimer.GetOrAdd<Group>().FadeTo(0, FadeBeforeDeal);
                yield return Wait.Seconds(FadeBeforeDeal, Clock.Real);
            }
            else
            {
                yield return Wait.Seconds(1, Clock.Real);
            }
        }
        textTimer.Active = false;
    }
}
