using cardGames.models.contests;
using common;
using Engine;
using Timer = Engine.Timer;

namespace cardGames;

// When the lists, the live figures and the awards are asked for.
public partial class ContestsController
{
    /// <summary>The seconds between two polls of the live figures.</summary>
    public const int DATA_REFRESH_INTERVAL = 60;

    private const int LongestWait = 15 * 60;
    private const int SecondsAfterChange = 2;
    private const int SecondsToAwaitAStart = 10;
    private const int SecondsUntilRetry = 60;

    private readonly Dictionary<int, Timer> graceCountdowns = [];
    private Timer? listRefresh;
    private Timer? poll;

    /// <summary>Raised when a list with at least one running contest has come.</summary>
    public event Action? On_ContestsDataArrived;

    private DateTime Now => Host.Time.Now.UtcDateTime;

    /// <summary>The lists of the login's answer are in the store.</summary>
    public void OnLogin()
    {
        Lists.ClearActiveContests();
        OnContestsDataArrived(true);
    }

    public void HandleLevelUp()
    {
        Log("Level Up was made > getting ready for loading the updated contests");
        RequestContests();
    }

    public void OnContestsDataArrived(bool success)
    {
        if (!success)
        {
            RefreshAfter(SecondsUntilRetry);
            return;
        }
        var (secondsToChange, ending) = NextChange(Lists, Now);
        if (Lists.OngoingContests.Count > 0)
            Host.Raise(On_ContestsDataArrived);
        if (ending != null)
            StartGraceCountdown(ending);
        CardGamesStateController.Instance.RemovedOldContestRemindMe(Lists.FutureContests);
        // The chance keeps all clients from asking in the same second.
        RefreshAfter(secondsToChange >= 0 ? secondsToChange + Host.Random.Next(1, 60) : SecondsUntilRetry);
        StartDynamicDataRequest();
        LoadAndSavePaytable(Lists.AllContests);
        Lists.FireContestsDataChangedEvent();
    }

    /// <summary>Finds the seconds until the lists will have changed, a quarter of an hour at most, and the contest that ends by then.</summary>
    public static (int Seconds, Contest? Ending) NextChange(ContestsList lists, DateTime now)
    {
        var change = now.AddSeconds(LongestWait);
        Contest? ending = null;
        foreach (var contest in lists.OngoingContests)
        {
            if (ResultsTime(contest) >= change)
                continue;
            change = ResultsTime(contest).AddSeconds(SecondsAfterChange);
            ending = contest;
        }
        foreach (var contest in lists.FutureContests)
        {
            if (contest.Time_to_switch_status < change.AddSeconds(SecondsToAwaitAStart))
                change = contest.Time_to_switch_status.AddSeconds(SecondsAfterChange);
        }
        return ((int)(change - now).TotalSeconds, ending);
    }

    public void GetContestDynamicDataComplete(bool success, List<ContestDynamicData> records)
    {
        if (!success)
        {
            LoggerController.Write("Failed to get dynamic contest data from server");
            return;
        }
        foreach (var figures in records)
            Lists.GetContestByID(figures.ContestId)?.UpdateDynamicData(figures.CurrentJackpot, figures.Rank, figures.TotalPlayers);
    }

    private static DateTime ResultsTime(Contest contest) => contest.Time_to_switch_status.AddSeconds(contest.GraceTime);

    /// <summary>Asks for the lists now, in place of the next change that is known.</summary>
    public void RequestContests() => Server.GetContests(getOnGoing: true, getFuture: true, getCompleted: true, OnContestsDataArrived);

    /// <summary>Asks for pools and ranks, which the end of a match has changed.</summary>
    public void RequestDynamicData() => Server.GetContestsDynamicData(Lists.OngoingContests, GetContestDynamicDataComplete);

    private void RefreshAfter(int seconds)
    {
        listRefresh?.Cancel();
        listRefresh = Delay(seconds, RequestContests, Clock.Wall);
    }

    private void StartDynamicDataRequest()
    {
        poll?.Cancel();
        poll = Repeat(DATA_REFRESH_INTERVAL, DATA_REFRESH_INTERVAL, RequestDynamicData);
    }

    /// <summary>Asks for the awards when the results are in, if the player has taken part. After a restart only the list knows of that.</summary>
    private void StartGraceCountdown(Contest contest)
    {
        var seconds = (ResultsTime(contest) - Now).TotalSeconds;
        graceCountdowns.GetValueOrDefault(contest.Id)?.Cancel();
        if (seconds > 0)
            graceCountdowns[contest.Id] = Delay(seconds, AskForAwards, Clock.Wall);
        else
            AskForAwards();

        void AskForAwards()
        {
            graceCountdowns.Remove(contest.Id);
            var hasWonInLastMatch = Lists.GetActiveContest(contest.Id).Current_playar_in_contest is { } player && IsContestPlayerInTheMoney(contest, player);
            if (hasWonInLastMatch || Lists.GetContestByID(contest.Id)?.Rank > 0)
                Server.GetContestAwards(GetContestAwardsComplete);
        }
    }
}
