using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>Packs of album cards, or wild cards.</summary>
public sealed record Packs(int Count, int Rarity, PackExtra Extra = PackExtra.None)
{
    internal PackKind Kind => new(Rarity, Extra);

    internal JsonObject Describe() => new()
    {
        ["gTe"] = "K",
        ["id"] = Kind.Id,
        ["quy"] = Count,
        ["cQy"] = Kind.Cards,
        ["cMRy"] = Rarity,
        ["qCMRy"] = 1,
        ["nCb"] = Kind.BonusCards,
        ["iJr"] = Kind.IsWild ? 1 : 0,
        ["rMb"] = Kind.Upgrade,
    };
}

/// <summary>Vouchers for tables of one buy-in.</summary>
/// <param name="Lifetime">Counted from when they are given; null if they last.</param>
public sealed record Vouchers(int Count, long BuyIn, TimeSpan? Lifetime = null)
{
    /// <summary>All vouchers of one value share their id. Client and server both use up the one that expires first. The mini-game reads only numbers.</summary>
    public static string IdOf(long buyIn) => $"{buyIn}";

    public JsonObject Describe() => new()
    {
        ["gTe"] = "V",
        ["vId"] = IdOf(BuyIn),
        ["vae"] = BuyIn,
        ["quy"] = Count,
        ["tLt"] = (long)Math.Ceiling(Lifetime?.TotalSeconds ?? 0),
        ["vTe"] = "C",
        ["min"] = BuyIn,
        ["max"] = BuyIn,
        // The mini-game has its own reader of goods, which looks for the tables here.
        ["dFr"] = new JsonObject { ["min"] = BuyIn, ["max"] = BuyIn },
    };
}

/// <summary>Anything that a player can be given. <see cref="Visit.Give"/> credits it, and it can be stored in a feature's state.</summary>
public sealed record Reward
{
    public long Coins { get; init; }

    /// <summary>Goods lists have no entry for it.</summary>
    public int Experience { get; init; }

    public long Gems { get; init; }
    public int Tickets { get; init; }

    /// <summary>Promises a share of coins on top, in percent. The feature that promises it works the sum out and gives it as coins.</summary>
    public int MoreCoinsPercent { get; init; }

    /// <summary>Marks a package that the <see cref="Multiplier"/> follows.</summary>
    public bool LeadsToMultiplier { get; init; }

    /// <summary>The ids of avatar items.</summary>
    public IReadOnlyList<int> Items { get; init; } = [];

    /// <summary>The ids of card designs.</summary>
    public IReadOnlyList<string> Decks { get; init; } = [];

    public IReadOnlyList<Packs> Packs { get; init; } = [];
    public IReadOnlyList<Vouchers> Vouchers { get; init; } = [];

    [JsonIgnore]
    public bool IsEmpty => !Entries(alwaysWithCoins: false).Any();

    /// <summary>Adds everything up but percentages. Things of one kind become one entry.</summary>
    public static Reward operator +(Reward a, Reward b) => new()
    {
        Coins = a.Coins + b.Coins,
        Experience = a.Experience + b.Experience,
        Gems = a.Gems + b.Gems,
        Tickets = a.Tickets + b.Tickets,
        Items = [.. a.Items.Union(b.Items)],
        Decks = [.. a.Decks.Union(b.Decks)],
        Packs = [.. a.Packs.Concat(b.Packs).GroupBy(packs => packs.Kind).Select(same => new Packs(same.Sum(packs => packs.Count), same.Key.Rarity, same.Key.Extra))],
        Vouchers =
        [
            .. a.Vouchers.Concat(b.Vouchers).GroupBy(vouchers => (vouchers.BuyIn, vouchers.Lifetime))
                .Select(same => new Vouchers(same.Sum(vouchers => vouchers.Count), same.Key.BuyIn, same.Key.Lifetime)),
        ],
    };

    /// <summary>Returns the goods list.</summary>
    /// <param name="alwaysWithCoins">Lists coins even if there are none, for lists in which the client fills in the amount.</param>
    public JsonArray Describe(bool alwaysWithCoins = false) => [.. Entries(alwaysWithCoins)];

    /// <summary>Returns the goods list inside an object, as albums, quests and the piggy bank send it.</summary>
    public JsonObject DescribeWrapped(bool alwaysWithCoins = false) => new() { ["gILt"] = Describe(alwaysWithCoins) };

    private IEnumerable<JsonObject> Entries(bool alwaysWithCoins)
    {
        if (Coins > 0 || alwaysWithCoins)
            yield return new() { ["gTe"] = "C", ["quy"] = Coins };
        if (MoreCoinsPercent > 0)
            yield return new() { ["gTe"] = "AC", ["id"] = 2, ["quy"] = MoreCoinsPercent };
        if (Gems > 0)
            yield return new() { ["gTe"] = "G", ["id"] = 1, ["quy"] = Gems };
        if (Tickets > 0)
            yield return new() { ["gTe"] = "T", ["id"] = 1, ["quy"] = Tickets };
        foreach (var item in Items)
            yield return new() { ["gTe"] = "I", ["id"] = item };
        foreach (var deck in Decks)
            yield return DeckDesign.Describe(deck);
        foreach (var packs in Packs)
            yield return packs.Describe();
        foreach (var vouchers in Vouchers)
            yield return vouchers.Describe();
        if (LeadsToMultiplier)
            yield return new() { ["gTe"] = "BM" };
    }
}
