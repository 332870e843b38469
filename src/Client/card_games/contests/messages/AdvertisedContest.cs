using cardGames.models;
using cardGames.models.contests;
using common.ims.views;
using Engine;

namespace cardGames.views;

/// <summary>Shows the richest contest in the content of a message: its time in "TimerText", its pool in "JackpotText", and its end in "ContestEndText".</summary>
public sealed class AdvertisedContest : Component
{
    private Contest? shown;
    private Routine? countdown;

    public string TimerPrefix { get; set; } = "";

    /// <summary>What the timer says once the time is up; null hides it.</summary>
    public string? EndedTimerText { get; set; }

    /// <summary>The richest running contest, or the richest upcoming one if the content asks for that; null if there is none.</summary>
    public Contest? Richest => Node.Find("FutureContestFlag") is { Active: true } ? Lists.HighestPrizeFutureContest() : Lists.HighestPrizeOngoingContest();

    private static ContestsList Lists => ModelManager.Instance.ContestsLists;

    private Node? TimerText => Node.Find("TimerText");

    private Node? JackpotText => Node.Find("JackpotText");

    private Node? EndText => Node.Find("ContestEndText");

    /// <summary>Runs the action now, and whenever the lists have changed, for as long as the content lives.</summary>
    public void Follow(Action refresh)
    {
        var lists = Lists;
        lists.OnContestDataChanged += refresh;
        AtEnd(() => lists.OnContestDataChanged -= refresh);
        refresh();
    }

    /// <param name="contest">Null looks like one that has ended.</param>
    public void Show(Contest? contest)
    {
        shown = contest;
        countdown?.Stop();
        if (contest == null)
        {
            ShowEnd();
            return;
        }
        TimerText?.Active = true;
        EndText?.Active = false;
        if (JackpotText is { } pool && pool.Get<Text>() != null)
        {
            pool.Active = true;
            pool.GetOrAdd<ContestJackPotView>().SetData(contest);
        }
        countdown = Run(ContestTimerView.CountDown(contest, left => TimerText.Write(TimerPrefix + left), ShowEnd));
    }

    // Routines end when their node is hidden.
    protected override void OnEnabled()
    {
        if (shown != null)
            Show(shown);
    }

    private void ShowEnd()
    {
        TimerText.Write(EndedTimerText ?? "");
        TimerText?.Active = EndedTimerText != null;
        JackpotText?.Active = false;
        EndText.WriteAndShow("Contest ended \nMore are on the way!");
    }
}
