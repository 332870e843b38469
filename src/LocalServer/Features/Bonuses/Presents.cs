using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a player gets once: the coins for his first sign-in with the social network, for a code, the gifts of messages, and late prizes.</summary>
public sealed class Presents : BonusSource
{
    private const long ConnectCoins = 10_000;
    private const string Connect = "connect";
    private const string LateToken = "late-prizes";

    private static readonly Dictionary<string, Reward> codes = new(StringComparer.OrdinalIgnoreCase) { ["WELCOME"] = new() { Coins = 5_000 } };

    private sealed class State
    {
        public bool IsSocialLogin;

        /// <summary>The bonus that greets each login until it is claimed; null if there is none.</summary>
        public Waiting? Waiting;

        /// <summary>Prizes that nobody has collected in time. They greet each login as a bonus, until it is claimed.</summary>
        public Reward Late = new();

        /// <summary>The gifts that zones have named, by their action values.</summary>
        public Dictionary<string, Reward> Offered = [];

        public HashSet<string> Taken = [];
    }

    private sealed record Waiting(string Token, Reward Goods);

    [Switch("A bonus waits for the next player who logs in.")]
    public bool WaitsAtLogin { get; set; }

    /// <summary>Keeps a prize whose own screen has gone, so that the player hears of it at his next login. Call it no later than in <see cref="BeforeLogin"/>.</summary>
    public static void Keep(Visit visit, Reward prize) => visit.Player.Of<State>().Late += prize;

    /// <summary>Returns what <see cref="Keep"/> has kept and the player has yet to claim.</summary>
    public static Reward Kept(Visit visit) => visit.Player.Of<State>().Late;

    public static bool HasTakenGift(Visit visit, string id) => visit.Player.Of<State>().Taken.Contains("gift:" + id);

    /// <summary>Returns the zone as one that gives these goods away, and allows the player to claim them.</summary>
    public static Zone Offer(Visit visit, Zone zone, Reward goods)
    {
        visit.Player.Of<State>().Offered[zone.Id] = goods;
        return zone with { Values = [zone.Id], Content = [new() { ["gds"] = goods.Coins, ["gLt"] = goods.Describe() }] };
    }

    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        var state = visit.Player.Of<State>();
        state.IsSocialLogin = login.IsSocial;
        if (codes.TryGetValue(login.BonusCode, out var goods) && !state.Taken.Contains(KeyOfCode(login.BonusCode)))
            state.Waiting = new(login.BonusCode, goods);
        else if (WaitsAtLogin)
            state.Waiting = new(visit.Random.GetHexString(16), new() { Coins = 2_500, Vouchers = [new(Count: 2, BuyIn: 500)] });
        WaitsAtLogin = false;
    }

    public override IEnumerable<JsonObject> Describe(Visit visit)
    {
        var state = visit.Player.Of<State>();

        // While the record is there and not entitled, the client promises its coins.
        if (!state.Taken.Contains(Connect))
            yield return Record(BonusType.Connect, isEntitled: state.IsSocialLogin, ConnectCoins);

        // The client shows only one bonus of this kind at a login, so late prizes wait until the other has been claimed.
        if (state.Waiting is { } waiting && !state.Taken.Contains(KeyOfCode(waiting.Token)))
            yield return General(waiting);
        else if (!state.Late.IsEmpty)
            yield return General(new(LateToken, state.Late));
    }

    public override Award? TryClaim(Visit visit, BonusType type, Request request)
    {
        var state = visit.Player.Of<State>();
        var token = request.Text("bTn").Trim();
        var goods = type switch
        {
            BonusType.Connect when state.IsSocialLogin => TakeOnce(state, Connect, new() { Coins = ConnectCoins }),
            BonusType.General when token == LateToken => TakeLate(state),
            BonusType.General => TakeOnce(state, KeyOfCode(token), token == state.Waiting?.Token ? state.Waiting.Goods : codes.GetValueOrDefault(token)),
            _ => null,
        };
        return goods == null ? null : new(goods);
    }

    public override Reward? TryClaimZone(Visit visit, string value)
    {
        var state = visit.Player.Of<State>();
        return TakeOnce(state, "gift:" + value, state.Offered.GetValueOrDefault(value));
    }

    private static JsonObject General(Waiting waiting)
    {
        var general = Record(BonusType.General, isEntitled: true);
        general["bTn"] = waiting.Token;
        general["rGs"] = waiting.Goods.Describe();
        return general;
    }

    private static Reward? TakeLate(State state)
    {
        var late = state.Late;
        state.Late = new();
        return late.IsEmpty ? null : late;
    }

    private static string KeyOfCode(string code) => "code:" + code.ToUpperInvariant();

    private static Reward? TakeOnce(State state, string key, Reward? goods) => goods != null && state.Taken.Add(key) ? goods : null;
}
