using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Coins for videos that <see cref="Adverts"/> has seen to their end. The offers go with the day's last claim.</summary>
public sealed class VideoBonuses : BonusSource
{
    private const string LobbyVideo = "lobby-video";

    private static readonly Dictionary<BonusType, long> coins = new()
    {
        [BonusType.LobbyVideo] = 500,
        [BonusType.DailyVideo] = 500,
        [BonusType.HourlyVideo] = 1_000,
        [BonusType.LevelUpVideo] = 1_000,
        [BonusType.LosingStreakVideo] = 1_000,
    };

    private sealed class State
    {
        /// <summary>The end of the day for which <see cref="Claims"/> counts.</summary>
        public DateTimeOffset DayEnds;

        public int Claims;
    }

    [Switch("A level-up offers no video, and so goes on without waiting for the player.")]
    public bool SkipsLevelUp { get; set; }

    /// <summary>
    /// A program that ended before "Collect" has left a video unpaid. Nobody knows any more which bonus it was watched for, so it brings the highest.
    /// </summary>
    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        while (TryPay(visit, BonusType.LevelUpVideo) is { } prize)
            Presents.Keep(visit, prize);
    }

    /// <summary>They are always entitled, because a client that runs past midnight gets new zones but no new records.</summary>
    public override IEnumerable<JsonObject> Describe(Visit visit) => coins.Select(bonus => Record(bonus.Key, isEntitled: true, bonus.Value));

    public override Award? TryClaim(Visit visit, BonusType type, Request request) => TryPay(visit, type) is { } goods ? new(goods) : null;

    public override Reward? TryClaimZone(Visit visit, string value) => value == LobbyVideo ? TryPay(visit, BonusType.LobbyVideo) : null;

    public override void AddMessages(Delivery delivery)
    {
        var adverts = Get<Adverts>();
        if (ClaimsOfToday(delivery.Visit) >= Adverts.VideosADay || adverts.HasNone || adverts.IsCappedFor(delivery.Visit))
            return;
        var lobbyGoods = new Reward { Coins = coins[BonusType.LobbyVideo] };
        delivery.Add(new(LobbyVideo) { Location = "F5", Action = ZoneAction.Video, Values = [LobbyVideo], Content = [new() { ["gLt"] = lobbyGoods.Describe() }] });
        delivery.Add(new("daily-video") { Location = "V1", Action = ZoneAction.DailyVideo });
        delivery.Add(new("hourly-video") { Location = "V2", Action = ZoneAction.HourlyVideo });
        if (!SkipsLevelUp)
            delivery.Add(new("level-up-video") { Location = "V3", Action = ZoneAction.LevelUpVideo });
    }

    private static int ClaimsOfToday(Visit visit) =>
        visit.Player.Of<State>() is var state && state.DayEnds == Bonuses.NowOf(visit).NextMidnight() ? state.Claims : 0;

    private static Reward? TryPay(Visit visit, BonusType type)
    {
        var claims = ClaimsOfToday(visit);
        if (!coins.TryGetValue(type, out var amount) || claims >= Adverts.VideosADay || !Adverts.TakeWatchedVideo(visit))
            return null;
        var state = visit.Player.Of<State>();
        state.Claims = claims + 1;
        state.DayEnds = Bonuses.NowOf(visit).NextMidnight();
        return new() { Coins = amount };
    }
}
