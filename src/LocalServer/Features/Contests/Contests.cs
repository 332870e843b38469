using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Runs the contests. They and their rivals follow from the clock, so only the players' points and prizes are stored.
/// For a late paytable, or a list, leaderboard or claim that fails, add a fault for the command.
/// </summary>
public sealed partial class Contests : Feature
{
    private const int DefaultMinLevel = 10;
    private const int SecondsOfPoolRise = 60;

    /// <summary>The points of a contest are kept this long after its results, for its leaderboard.</summary>
    private const int SecondsKept = 2 * 86_400;

    private sealed record Prize(int Contest, long Coins, int Rank);

    private sealed class State
    {
        public List<Prize> Unclaimed = [];
    }

    /// <summary>What one player has reached in one contest.</summary>
    private sealed class Entry
    {
        public long Points;

        /// <summary>True once the contest is over and he has been given his prize, if there is one.</summary>
        public bool IsSettled;
    }

    /// <summary>Everybody who has points. They are kept together, because all are ranked against each other. Some may have deleted their accounts since.</summary>
    private sealed class Entries
    {
        /// <summary>By the id of the contest, and then of the player.</summary>
        public Dictionary<int, Dictionary<int, Entry>> ByContest = [];
    }

    private sealed class ContestClock
    {
        public long SecondsAhead;
    }

    [Switch("The number of rivals in every contest, such as 0 or 1; null for the usual 20 to 200.")]
    public int? Rivals { get; set; }

    private long Now => Backend.Time.GetUtcNow().ToUnixTimeSeconds() + Shared<ContestClock>().SecondsAhead;

    public override void Map(Commands commands)
    {
        commands.Plain("getContests", (visit, _) => Success(("cOts", Lists(visit))));
        commands.Plain("getContestsDynamicData", TellFigures);
        commands.Plain("getContestsAwards", (visit, _) => Success(("cAd", Awards(visit.Player))));
        commands.Plain("getContestsPayTable", TellPaytable);
        commands.Plain("getContestsLeaderBoard", (visit, request) => TellOf(request, contest => Leaderboard(visit.Player, contest)));
        commands.Plain("getContestsMiniLeaderBoard", (visit, request) => TellOf(request, contest => MiniLeaderboard(visit.Player, contest)));
        commands.Signed("claimContestPrize", ClaimPrize);
    }

    /// <summary>The sample player was third in the latest short contest.</summary>
    public override void AtFirstLogin(Visit visit)
    {
        if (!visit.Player.IsSample)
            return;
        var contest = ContestSeries.Of(visit.Brand.Game()).First().LiveAt(Now).Previous;
        var second = ContestRivals.Of(contest, count: null).Select(rival => rival.PointsAt(contest.End)).OrderDescending().ElementAt(1);
        AddPoints(visit.Player, contest, second - contest.Series.MinBuyIn / 2);
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        answer["cOts"] = Lists(visit);
        answer["cAd"] = Awards(visit.Player);
    }

    public override void DuringMatch(Visit visit, TableOffer table, JsonObject data) =>
        data["mLBs"] = MiniLeaderboards(visit.Player, ContestAt(visit, table.Game, table.BuyIn));

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        var contest = ContestAt(visit, match.Game, match.BuyIn);
        if (contest != null)
            AddPoints(visit.Player, contest, (long)(match.BuyIn * Factor(contest.Series, match)));
        endData["mLBs"] = MiniLeaderboards(visit.Player, contest);
    }

    [Switch("Puts the contests' clock forward until a short contest ends in this many seconds, such as 120. Clients see it with their next list.")]
    public void EndIn(int seconds) => Backend.Run(() =>
    {
        var now = Now;
        var series = ContestSeries.All[0];
        var left = Math.Clamp(seconds, 0, series.Period - ContestSeries.Grace);
        var live = series.LiveAt(now);
        var ending = live.End - now >= left ? live : live.Next;
        Shared<ContestClock>().SecondsAhead += ending.End - left - now;
    });

    private static double Factor(ContestSeries series, MatchResult match)
    {
        var (win, lose) = match.SubVariant switch
        {
            Rooms.Wild => (4, 2),
            Rooms.Wilder => (5, 2.5),
            _ => (ContestSeries.WinFactor, series.LoseFactor),
        };
        return match.Outcome == MatchOutcome.Won ? win : lose;
    }

    private static JsonObject TellPaytable(Visit visit, Request request) => request.Body["pOTs"] is JsonArray ids && ids.Any(id => id?.ToString() == $"{ContestPaytable.Id}")
        ? Success(("pOTs", new JsonArray(ContestPaytable.Describe())))
        : Failure(NotThere, "There is no such paytable.");

    private static JsonObject TellOf(Request request, Func<ScheduledContest, JsonObject> describe) =>
        ContestSeries.Find(request.Int("ctId")) is { } contest ? SuccessWith(describe(contest)) : Failure(NotThere, "There is no such contest.");

    private void AddPoints(Player player, ScheduledContest contest, long points)
    {
        if (points <= 0)
            return;
        var contests = Shared<Entries>().ByContest;
        contests.TryAdd(contest.Id, []);
        contests[contest.Id].TryAdd(player.Id, new());
        contests[contest.Id][player.Id].Points += points;
    }

    private Dictionary<int, Entry> EntriesOf(ScheduledContest contest) => Shared<Entries>().ByContest.GetValueOrDefault(contest.Id) ?? [];

    /// <summary>Returns the contest for which a match counts now, or null.</summary>
    private ScheduledContest? ContestAt(Visit visit, string game, long buyIn)
    {
        var minLevel = int.TryParse(Get<Settings>().Text(visit.Brand, "MinContestsLevel"), out var level) ? level : DefaultMinLevel;
        var now = Now;
        var contest = ContestSeries.Of(game).FirstOrDefault(series => buyIn >= series.MinBuyIn && buyIn <= series.MaxBuyIn)?.LiveAt(now);
        return visit.Player.Level >= minLevel && now < contest?.End ? contest : null;
    }

    private ContestStandings Standings(Player player, ScheduledContest contest, int secondsAgo = 0) =>
        new(contest, ContestRivals.Of(contest, Rivals), PointsIn(contest), player.Id, Now - secondsAgo);

    private IEnumerable<(int PlayerId, long Points)> PointsIn(ScheduledContest contest) =>
        EntriesOf(contest).Where(entry => Backend.FindPlayer(entry.Key) != null).Select(entry => (entry.Key, entry.Value.Points));

    private JsonObject Leaderboard(Player player, ScheduledContest contest) => new()
    {
        ["ctId"] = contest.Id,
        ["pLs"] = Describe(Standings(player, contest).Everybody),
    };

    private JsonObject MiniLeaderboard(Player player, ScheduledContest contest)
    {
        var standings = Standings(player, contest);
        return new() { ["ctId"] = contest.Id, ["pLs"] = Describe(standings.AroundPlayer), ["tOp3"] = Describe(standings.TopThree) };
    }

    private JsonArray Describe(IEnumerable<ContestPlace> places) => [.. places.Select(place => new JsonObject
    {
        ["uky"] = place.Id,
        ["rak"] = place.Rank,
        ["pts"] = place.Points,
        ["avr"] = place.IsRival ? ContestRival.AvatarOf(place.Id) : Avatars.Of(Backend.FindPlayer(place.Id)!),
    })];

    /// <summary>Clients expect the list even if the match counts for no contest.</summary>
    private JsonArray MiniLeaderboards(Player player, ScheduledContest? contest) => contest == null ? [] : [MiniLeaderboard(player, contest)];

    private JsonObject TellFigures(Visit visit, Request request)
    {
        var ids = (request.Body["ctIds"] as JsonArray ?? []).Select(id => int.TryParse(id?.ToString(), out var number) ? number : 0);
        return Success(("data", new JsonArray([.. ids.Select(ContestSeries.Find).OfType<ScheduledContest>().Select(contest =>
        {
            var standings = Standings(visit.Player, contest);
            return new JsonObject { ["ctId"] = contest.Id, ["pPl"] = standings.Pool, ["rak"] = standings.Rank, ["tPs"] = standings.Players };
        })])));
    }

    /// <summary>Turns the points of finished contests into prizes for all who have entered, each once.</summary>
    private void Settle()
    {
        var now = Now;
        var contests = Shared<Entries>().ByContest;
        foreach (var contest in contests.Keys.Select(id => ContestSeries.Find(id)!).Where(contest => contest.ResultsAt <= now).ToList())
        {
            foreach (var (playerId, entry) in contests[contest.Id].Where(entry => !entry.Value.IsSettled))
            {
                entry.IsSettled = true;
                if (Backend.FindPlayer(playerId) is { } player && Standings(player, contest) is { Prize: > 0 } final)
                    player.Of<State>().Unclaimed.Add(new(contest.Id, final.Prize, final.Rank));
            }
            if (now > contest.ResultsAt + SecondsKept)
                contests.Remove(contest.Id);
        }
    }

    private List<Prize> UnclaimedOf(Player player)
    {
        Settle();
        return player.Of<State>().Unclaimed;
    }

    private JsonArray Awards(Player player) =>
        [.. UnclaimedOf(player).Select(prize => new JsonObject { ["ctId"] = prize.Contest, ["pre"] = prize.Coins, ["rak"] = prize.Rank })];

    private JsonObject ClaimPrize(Visit visit, Request request)
    {
        var unclaimed = UnclaimedOf(visit.Player);
        if (unclaimed.Find(prize => prize.Contest == request.Int("ctId")) is not { } won)
            return NothingToClaim();
        unclaimed.Remove(won);
        visit.Give(new() { Coins = won.Coins });
        return Success(("cBe", visit.Player.Coins), ("bAd", new JsonObject { ["cGs"] = won.Coins }));
    }

    private JsonObject Lists(Visit visit)
    {
        var live = ContestSeries.Of(visit.Brand.Game()).Select(series => series.LiveAt(Now)).ToList();
        return new()
        {
            ["oGg"] = new JsonArray([.. live.Select(contest => Describe(visit.Player, contest))]),
            ["fUe"] = new JsonArray([.. live.Select(contest => Describe(visit.Player, contest.Next))]),
            ["cOd"] = new JsonArray([.. live.Select(contest => Describe(visit.Player, contest.Previous))]),
        };
    }

    private JsonObject Describe(Player player, ScheduledContest contest)
    {
        var now = Now;
        var series = contest.Series;
        var standings = Standings(player, contest);
        return new()
        {
            ["ctId"] = contest.Id,
            ["pOTs"] = new JsonArray(ContestPaytable.Id),
            ["dRn"] = series.Period,
            ["tTs"] = Math.Max(0, (now < contest.Start ? contest.Start : contest.End) - now),
            ["eAt"] = contest.End - Shared<ContestClock>().SecondsAhead,
            ["gTe"] = Math.Clamp(contest.ResultsAt - now, 0, ContestSeries.Grace),
            ["wFr"] = ContestSeries.WinFactor,
            ["lFr"] = series.LoseFactor,
            ["bet"] = new JsonObject { ["sTt"] = series.MinBuyIn, ["eNd"] = series.MaxBuyIn },
            ["gMe"] = series.Game,
            ["gVt"] = new JsonArray(),
            ["sGVt"] = new JsonArray(),
            ["rak"] = standings.Rank,
            ["tPs"] = standings.Players,
            ["tPPl"] = standings.Pool,
            ["pTPPl"] = Standings(player, contest, SecondsOfPoolRise).Pool,
        };
    }
}
