using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The server's dealings with one player during one command, socket message or tick. Don't keep it beyond that.</summary>
public sealed class Visit
{
    private readonly Backend backend;

    internal Visit(Backend backend, Player player)
    {
        this.backend = backend;
        Player = player;
        Now = backend.Time.GetUtcNow();
    }

    public Player Player { get; }

    /// <summary>The brand of the player's latest login.</summary>
    public Brand Brand => Player.Brand;

    /// <summary>Stands still during the visit.</summary>
    public DateTimeOffset Now { get; }

    /// <summary>Coins that have been given, but that the client adds to its balance by itself when it shows them.</summary>
    public long CoinsThatClientAdds { get; set; }

    /// <summary>The balance for the answer of a match or a purchase.</summary>
    public long Balance => Player.Coins - CoinsThatClientAdds;

    public Random Random => backend.Random;

    /// <summary>The one place that credits goods and levels.</summary>
    /// <returns>The level that the experience has brought, or null. Its bonus is already in the balance.</returns>
    public LevelUp? Give(Reward reward)
    {
        Player.Coins += reward.Coins;
        var owned = Player.Belongings;
        owned.Gems += reward.Gems;
        owned.Tickets = Math.Max(owned.Tickets, Math.Min(Belongings.MostTickets, owned.Tickets + reward.Tickets));
        owned.Items.UnionWith(reward.Items);
        owned.Decks.UnionWith(reward.Decks);
        foreach (var packs in reward.Packs)
        {
            if (packs.Kind.IsWild)
                owned.WildCards.AddRange(Enumerable.Repeat(new OwnedWildCard(packs.Rarity, Now + PackKind.WildCardLifetime), packs.Count));
            else
                owned.Packs[packs.Kind.Id] = owned.Packs.GetValueOrDefault(packs.Kind.Id) + packs.Count;
        }
        foreach (var vouchers in reward.Vouchers)
            owned.Vouchers.Add(new(vouchers.Count, vouchers.BuyIn, Now + vouchers.Lifetime));
        return Levels.Gain(Player, reward.Experience);
    }

    /// <summary>Takes the coins if the player has them; otherwise changes nothing.</summary>
    public bool TryPay(long coins)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(coins);
        if (Player.Coins < coins)
            return false;
        Player.Coins -= coins;
        return true;
    }

    /// <summary>Uses up a voucher for this buy-in if the player had a valid one when he asked for it; otherwise changes nothing.</summary>
    public bool TryUseVoucher(long buyIn, DateTimeOffset asked)
    {
        var owned = Player.Belongings;
        if (owned.FindVouchers(buyIn, asked) is not { } found)
            return false;
        owned.Vouchers.Remove(found);
        if (found.Count > 1)
            owned.Vouchers.Add(found with { Count = found.Count - 1 });
        return true;
    }

    /// <summary>Lets every feature count the match, and returns the player's end data.</summary>
    public JsonObject EndMatch(MatchResult match)
    {
        var endData = new JsonObject();
        foreach (var feature in backend.Features)
            feature.AfterMatch(this, match, endData);
        return endData;
    }
}
