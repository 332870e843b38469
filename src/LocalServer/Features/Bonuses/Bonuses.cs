using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Gives coins away, each bonus only when its time has come.</summary>
public sealed class Bonuses : Feature
{
    private const int ConnectBonus = 4;
    private const int InviteBonus = 10;

    private sealed record Offer(int Type, long Coins, TimeSpan Interval);

    private static readonly Offer[] offers = [new(Type: 1, Coins: 5_000, TimeSpan.FromHours(1))];

    private sealed class State
    {
        /// <summary>When each type of bonus can be claimed again.</summary>
        public Dictionary<int, DateTimeOffset> Due = [];
    }

    public override void Map(Commands commands) => commands.Signed("claimBonus", Claim);

    public override void AtLogin(Visit visit, JsonObject answer) =>
        answer["bDa"] = new JsonArray([.. offers.Select(offer => Describe(visit, offer)), Promise(ConnectBonus, 10_000), Promise(InviteBonus, 5_000)]);

    private JsonObject Claim(Visit visit, Request request)
    {
        if (offers.FirstOrDefault(offer => offer.Type == request.Int("bTe")) is not { } offer || SecondsLeft(visit, offer) > 0)
            return NothingToClaim();
        visit.Give(new() { Coins = offer.Coins });
        visit.Player.Of<State>().Due[offer.Type] = visit.Now + offer.Interval;
        return Success(
            ("cBe", visit.Player.Coins),
            ("bAd", new JsonObject { ["bTe"] = offer.Type, ["cGs"] = offer.Coins, ["nSIl"] = SecondsLeft(visit, offer) }),
            ("ims", Get<Messages>().Deliver(visit, Occasion.Claim)));
    }

    private static JsonObject Describe(Visit visit, Offer offer) => new()
    {
        ["bTe"] = offer.Type,
        ["cGs"] = new JsonArray(offer.Coins),
        ["nSIl"] = SecondsLeft(visit, offer),
        ["iEd"] = SecondsLeft(visit, offer) == 0 ? 1 : 0,
    };

    /// <summary>A bonus that can't be claimed yet: the client only names its amount.</summary>
    private static JsonObject Promise(int type, long coins) =>
        new() { ["bTe"] = type, ["cGs"] = new JsonArray(coins), ["gLt"] = new Reward { Coins = coins }.Describe(), ["iEd"] = 0 };

    private static long SecondsLeft(Visit visit, Offer offer) => visit.Now.SecondsUntil(visit.Player.Of<State>().Due.GetValueOrDefault(offer.Type));
}
