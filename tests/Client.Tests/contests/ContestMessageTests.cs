using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using common;
using common.ims;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class ContestMessageTests : IDisposable
{
    private const string Ended = "Contest ended \nMore are on the way!";

    private readonly TestWorld world = new(seed: 3);
    private readonly TestGame game;

    public ContestMessageTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static ContestsList Lists => ModelManager.Instance.ContestsLists;

    private static int Rows => PopupManager.Instance.GetOpenPopup!.Node.AllBelow<ContestRowLeaderboardView>(onlyActive: true).Count();

    public void Dispose() => world.Dispose();

    [Fact]
    public void TheLeaderboardShowsThePlayerInTheRichestContestAndOutlivesNewLists()
    {
        var server = world.Backend.Get<Contests>();
        server.Rivals = 1;
        world.Backend.Visit(LiveMatch.PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, "G", 500)));
        world.Faults.Add(Fault.Error(Target.Command("getContestsLeaderBoard"), Answers.NotThere, times: 1));
        Open("contest-leaderboard");
        Assert.Equal(("--", "0", 0), (Shown("PlayerRank"), Shown("PlayerScore"), Rows));

        server.Rivals = null;
        world.Backend.Visit(LiveMatch.PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, "G", 5_000)));
        ContestsController.Instance.HandleLevelUp();
        world.RunUntil(() => Rows == 5);
        Assert.Equal(($"{Lists.OngoingContests[1].Rank}", "10,000", null), (Shown("PlayerRank"), Shown("PlayerScore"), Shown("PlayToJoinText")));

        Lists.Clear();
        Lists.FireContestsDataChangedEvent();
        Assert.Equal(("Calculating results", Ended, null), (Shown("TimerText"), Shown("ContestEndText"), Shown("JackpotText")));
    }

    [Fact]
    public void TheBestPrizeCountsDownToItsEndAndLeadsToTheContests()
    {
        Open("contest-best-prize");
        Assert.Matches(@"^Ends in \d\d:\d\d:\d\d$", Shown("TimerText"));

        Lists.OngoingContests[1].Time_to_switch_status = world.Now.UtcDateTime;
        world.RunUntil(() => Shown("ContestEndText") == Ended);
        Assert.Equal((null, null), (Shown("TimerText"), Shown("JackpotText")));
        game.Press("actionBtn");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is cardGames.views.popups.ContestsPopupView);
    }

    private static string? Shown(string part) => PopupManager.Instance.GetOpenPopup?.Node.Find(part) is { IsActive: true } node ? node.Get<Text>()!.Content : null;

    private void Open(string sample)
    {
        game.GiveSample(sample);
        IMSController.Instance.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
        world.RunUntil(() => Shown("JackpotText") is { Length: > 0 });
    }
}
