using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a player gets once: the coins for his first sign-in with the social network, for a code, and the gifts of messages.</summary>
public sealed class Presents : BonusSource
{
    private const long ConnectCoins = 10_000;
    private const string Connect = "connect";

    private static readonly Dictionary<string, Reward> codes = new(StringComparer.OrdinalIgnoreCase) { ["WELCOME"] = new() { Coins = 5_000 } };

    private sealed class State
    {
        public bool IsSocialLogin;

        /// <summary>The bonus that greets each login until it is claimed; null if there is none.</summary>
        public Waiting? Waiting;

        /// <summary>The gifts that zones have named, by their action values.</summary>
        public Dictionary<string, Reward> Offered = [];

        public HashSet<string> Taken = [];
    }

    private sealed record Waiting(string Token, Reward Goods);

    [Switch("A bonus waits for the next player who logs in.")]
    public bool WaitsAtLogin { get; set; }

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

        if (state.Waiting is not { } waiting || state.Taken.Contains(KeyOfCode(waiting.Token)))
            yield break;
        var general = Record(BonusType.General, isEntitled: true);
        general["bTn"] = waiting.Token;
        general["rGs"] = waiting.Goods.Describe();
        yield return general;
    }

    public override Award? TryClaim(Visit visit, BonusType type, Request request)
    {
        var state = visit.Player.Of<State>();
        var token = request.Text("bTn").Trim();
        var goods = type switch
        {
            BonusType.Connect when state.IsSocialLogin => TakeOnce(state, Connect, new() { Coins = ConnectCoins }),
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

    private static string KeyOfCode(string code) => "code:" + code.ToUpperInvariant();

    private static Reward? TakeOnce(State state, string key, Reward? goods) => goods != null && state.Taken.Add(key) ? goods : null;
}
