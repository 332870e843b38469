using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Lists the bonuses at a login and answers their claims. What there is and when, the features from <see cref="BonusSource"/> decide.</summary>
public sealed class Bonuses : Feature
{
    public sealed record ClockMove(int Player, int Hours);

    private sealed class State
    {
        public TimeSpan Ahead;
    }

    private IEnumerable<BonusSource> Sources => Backend.Features.OfType<BonusSource>();

    /// <summary>The time by which the player's bonuses and videos come due. Only a tester's switch moves it away from the server's.</summary>
    public static DateTimeOffset NowOf(Visit visit) => visit.Now + visit.Player.Of<State>().Ahead;

    [Switch("""Moves the clock of a player's bonuses and videos: {"player": 1001, "hours": 24}. His client learns of it at its next login.""")]
    public void MoveClock(ClockMove move)
    {
        var player = Backend.FindPlayer(move.Player) ?? throw new ArgumentException($"There is no player {move.Player}.");
        Backend.Run(() => player.Of<State>().Ahead += TimeSpan.FromHours(move.Hours));
    }

    public override void Map(Commands commands)
    {
        commands.Signed("claimBonus", Claim, AddNews);
        commands.Signed("claimDynamicBonus", ClaimOfZone, AddNews);
    }

    public override void AtLogin(Visit visit, JsonObject answer) => answer["bDa"] = new JsonArray([.. Sources.SelectMany(source => source.Describe(visit))]);

    private JsonObject Claim(Visit visit, Request request)
    {
        var type = (BonusType)request.Int("bTe");
        if (Sources.Select(source => source.TryClaim(visit, type, request)).FirstOrDefault(award => award != null) is not { } award)
            return NothingToClaim();
        return Pay(visit, award.Goods, ("bAd", award.Describe(type)));
    }

    private JsonObject ClaimOfZone(Visit visit, Request request)
    {
        var value = new Request(request.Body["aVe"] as JsonObject ?? []).Text("vae");
        if (Sources.Select(source => source.TryClaimZone(visit, value)).FirstOrDefault(goods => goods != null) is not { } goods)
            return NothingToClaim();
        return Pay(visit, goods, ("rGs", goods.Describe()));
    }

    private static JsonObject Pay(Visit visit, Reward goods, (string Key, JsonNode? Value) description)
    {
        visit.Give(goods);
        return Success(("cBe", visit.Player.Coins), description);
    }

    /// <summary>Tells when a bonus of this kind comes next, or that this was the last, and what the claim has changed in the lobby.</summary>
    private void AddNews(Visit visit, Request request, JsonObject answer)
    {
        if (answer["bAd"] is JsonObject award)
        {
            var next = Sources.SelectMany(source => source.Describe(visit)).FirstOrDefault(bonus => $"{bonus["bTe"]}" == $"{award["bTe"]}");
            (award["nSIl"], award["nSp"], award["lat"]) = (next?["nSIl"]?.DeepClone(), next?["nSp"]?.DeepClone(), next == null ? 1 : 0);
        }
        answer["ims"] = Get<Messages>().Deliver(visit, Occasion.Claim);
    }
}
