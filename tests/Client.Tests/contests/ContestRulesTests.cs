using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using cardGames.views.popups;
using common.models;
using Gallery.contests;

namespace Client.Tests;

/// <summary>When the lists are fetched again, and what a paytable answers.</summary>
public sealed class ContestRulesTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    /// <param name="ends">In seconds from now; each contest has a grace time of 20 and its place in the list as its id.</param>
    [Theory]
    [InlineData(new int[0], new int[0], 900, null)]
    [InlineData(new[] { 880 }, new[] { 910 }, 900, null)]
    [InlineData(new[] { 500, 100 }, new int[0], 122, 1)]
    [InlineData(new[] { 100, 101 }, new int[0], 123, 1)]
    [InlineData(new[] { 100, 102 }, new int[0], 122, 0)]
    [InlineData(new[] { 100 }, new[] { 127 }, 129, 0)]
    [InlineData(new[] { 100 }, new[] { 132, 50 }, 52, 0)]
    [InlineData(new[] { -100 }, new int[0], -78, 0)]
    public void TheNextChangeIsTheFirstEndOrStartWithinAQuarterOfAnHour(int[] ends, int[] starts, int seconds, int? ending)
    {
        var now = new DateTime(2040, 1, 1);
        var lists = new ContestsList();
        lists.OngoingContests.AddRange(ends.Select((end, id) => new Contest { Id = id, Time_to_switch_status = now.AddSeconds(end), GraceTime = 20 }));
        lists.FutureContests.AddRange(starts.Select(start => new Contest { Time_to_switch_status = now.AddSeconds(start) }));

        var change = ContestsController.NextChange(lists, now);

        Assert.Equal((seconds, ending), (change.Seconds, change.Ending?.Id));
    }

    [Theory]
    [InlineData(86, 1, true, 14_550, null)]
    [InlineData(86, 4, true, 3_152.5, 3)]
    [InlineData(86, 5, true, 3_152.5, 3)]
    [InlineData(86, 6, true, 2_425, 5)]
    [InlineData(1_000, 10, true, 2_425, 5)]
    [InlineData(1_000, 11, false, 0, 10)]
    [InlineData(1_001, 1, false, 0, null)]
    public void APaytableAnswersAtTheEdgesOfItsLinesAndColumns(int players, int rank, bool isInTheMoney, double prize, int? nextLineEnds)
    {
        var contest = SampleContests.Live();
        contest.Total_players = players;
        var me = ModelManager.Instance.ContestsLists.GetActiveContest(contest.Id).Current_playar_in_contest = Player(1, rank);
        (bool, double, int?) Answers() =>
            (ContestsController.IsContestPlayerInTheMoney(contest, me), ContestsController.FindPrizeMatch(contest, me), ContestsController.FindNextRankAndPrize(contest)?.MaxRank);

        Assert.Equal((isInTheMoney, prize, nextLineEnds), Answers());
        contest.Contest_Paytable = null;
        Assert.Equal((false, 0, null), Answers());
    }

    [Fact]
    public void ArrowsFollowTheSnapshotBefore()
    {
        Dictionary<int, int>? snapshot = null;
        string Arrows(bool newIsUp, params int[] ids)
        {
            List<ContestPlayer> players = [.. ids.Select((id, at) => Player(id, at + 1))];
            snapshot = ContestsController.SetPlayersRanksMovement(snapshot, players, newIsUp);
            return string.Join(' ', players.Select(player => player.Rank_movement));
        }

        Assert.Equal("None None None", Arrows(newIsUp: true, 1, 2, 3));
        Assert.Equal("Up Down None Up", Arrows(newIsUp: true, 2, 1, 3, 4));
        Assert.Equal("None Down", Arrows(newIsUp: false, 5, 2));
    }

    [Fact]
    public void PlacesAreSpelledInEnglish() => Assert.Equal(
        "1st 2nd 3rd 4th 11th 12th 13th 21st 101st 111th 112th 113th",
        string.Join(' ', new[] { 1, 2, 3, 4, 11, 12, 13, 21, 101, 111, 112, 113 }.Select(ContestWinPopup.GetPrefix)));

    [Fact]
    public void EachPoolViewCountsUpItsOwnContestAndLeavesTheOneBefore()
    {
        Contest[] contests = [SampleContests.Live(pool: 1_600), SampleContests.Live(pool: 9_600)];
        var views = contests.Select(_ => run.Host.Templates.Open("ContestHat", run.Host.Root).GetBelow<ContestJackPotView>()!).ToList();
        string Shown() => string.Join(' ', views.Select(view => view.Node.Get<Engine.Text>()!.Content[ContestLooks.Coin.Length..].Trim()));
        run.Host.Step(15);
        views[0].SetData(contests[0]);
        views[1].SetData(contests[0]);
        views[1].SetData(contests[1]);
        Assert.Equal("1,150 9,150", Shown());

        run.Host.Run(46);
        Assert.Equal("1,600 9,600", Shown());
        contests[0].UpdateDynamicData(2_000, rank: 1, total_players: 1);
        run.Host.Step(61);
        views[0].SetData(contests[0]);
        Assert.Equal("2,000 9,600", Shown());
    }

    private static ContestPlayer Player(int id, int rank) => new(id, rank, points: 1, new MAvatarModel(default, ""), isMe: false);
}
