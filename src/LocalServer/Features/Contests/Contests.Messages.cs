namespace LocalServer;

// The messages that advertise the richest contest, which is the daily one.
public sealed partial class Contests
{
    private const string BestPrizePopup = "contest-best-prize";
    private const string LeaderboardPopup = "contest-leaderboard";
    private const int TablesOnOffer = 3;

    /// <summary>The client takes the figures from its contests. It acts on a press only if there is a content entry.</summary>
    private static readonly Zone jackpotBanner =
        new("contest-jackpot") { Template = "BCO", Location = "LR4", Source = "Messages/banner-jackpot.bundle", Action = ZoneAction.Contests, Content = [[]] };

    /// <summary>The seconds before the daily contest's end in which a player who has not entered is told of it.</summary>
    private const int LastCall = 6 * 3_600;

    private sealed class Advertised
    {
        /// <summary>The id of the contest whose popup the player has seen last.</summary>
        public int Contest;
    }

    /// <summary>Once for each daily contest, on the way back from a match: its leaderboard if the player is in it, or else its pool as it draws to its end.</summary>
    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        if (DailyContest(visit) is not { } contest)
            return;
        delivery.Add(jackpotBanner);
        if (delivery.Match == null)
            return;
        var hasEntered = EntriesOf(contest).ContainsKey(visit.Player.Id);
        if (visit.Player.Of<Advertised>().Contest != contest.Id && (hasEntered || contest.End - Now <= LastCall))
            delivery.Suggest(Decision.Popup(hasEntered ? LeaderboardZone(visit) : BestPrizeZone()));
    }

    public override void WhenSeen(Visit visit, string zone)
    {
        if (zone is BestPrizePopup or LeaderboardPopup && DailyContest(visit) is { } contest)
            visit.Player.Of<Advertised>().Contest = contest.Id;
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        new(BestPrizePopup, "The richest contest.", delivery => delivery.Open(MessageEvent.Login, Decision.Popup(BestPrizeZone()))),
        new(LeaderboardPopup, "The richest contest's leaderboard, with tables to play.",
            delivery => delivery.Open(MessageEvent.Login, Decision.Popup(LeaderboardZone(delivery.Visit)))),
    ];

    private ScheduledContest? DailyContest(Visit visit) => ContestAt(visit, visit.Brand.Game(), DailySeries(visit).MinBuyIn);

    private static ContestSeries DailySeries(Visit visit) => ContestSeries.Of(visit.Brand.Game()).Last();

    private static Zone BestPrizeZone() => new(BestPrizePopup) { Template = "CO", Source = "Messages/contest-best-prize.bundle", Action = ZoneAction.Contests };

    private static Zone LeaderboardZone(Visit visit)
    {
        var series = DailySeries(visit);
        var tables = Rooms.Tables.Where(table => table.Game == series.Game && table.BuyIn >= series.MinBuyIn && table.BuyIn <= series.MaxBuyIn
            && table.MinLevel <= visit.Player.Level && !table.IsForPoints);
        return new(LeaderboardPopup)
        {
            Template = "CLB",
            Source = "Messages/contest-leaderboard.bundle",
            Action = ZoneAction.OpenTable,
            Content = [.. tables.DistinctBy(table => table.BuyIn).OrderBy(table => table.BuyIn).Take(TablesOnOffer).Select(table => table.Describe())],
        };
    }
}
