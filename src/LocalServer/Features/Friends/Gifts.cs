using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Pays for the gifts that friends have sent over the social network. Clients name only the senders.</summary>
public sealed class Gifts : BonusSource
{
    private const long GiftCoins = 1_000;

    private static readonly TimeSpan lifetime = TimeSpan.FromDays(1);

    private sealed class State
    {
        /// <summary>The social account of the latest login; empty for a guest.</summary>
        public string Account = "";

        /// <summary>The ids of the gifts that have been paid.</summary>
        public HashSet<string> Paid = [];
    }

    public override void BeforeLogin(Visit visit, LoginDetails login) => visit.Player.Of<State>().Account = login.SocialAccount;

    public override IEnumerable<JsonObject> Describe(Visit visit) => [Record(BonusType.Gift, isEntitled: visit.Player.Of<State>().Account != "", GiftCoins)];

    /// <summary>Pays one gift of each sender. A client whose answer was lost claims again, and must not be refused.</summary>
    public override Award? TryClaim(Visit visit, BonusType type, Request request)
    {
        var state = visit.Player.Of<State>();
        if (type != BonusType.Gift || state.Account == "")
            return null;
        var gifts = Get<SocialGraph>().GiftsTo(state.Account, since: visit.Now - lifetime).ToList();
        state.Paid.IntersectWith(gifts.Select(gift => gift.Id));
        var senders = (request.Body["sId"] as JsonArray ?? []).Select(sender => $"{sender}").Distinct();
        var paid = senders.Count(sender => gifts.Exists(gift => gift.Sender == sender && state.Paid.Add(gift.Id)));
        return new(new() { Coins = GiftCoins * paid });
    }
}
