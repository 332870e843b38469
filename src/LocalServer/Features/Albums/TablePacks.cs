using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A pack that a running match will bring.</summary>
/// <param name="Turn">The player's turn on which his client announces it.</param>
public sealed record PromisedPack(int Kind, int Turn);

/// <summary>Decides which packs a match brings: the dearer its table, the rarer they are. Some days add something at some of the tables.</summary>
/// <param name="BuyIn">The lowest buy-in of the tables; the next entry begins above them.</param>
/// <param name="Rarities">Those of the packs.</param>
internal sealed record TablePacks(int BuyIn, int[] Rarities)
{
    private const int FirstTurn = 2;
    private const int LastTurn = 6;

    /// <summary>The lobby's tiles have marks for packs that are improved to this rarity or a higher one.</summary>
    private const int LowestMarked = 4;

    // Each of the tables has its special days: of every nine, one with bonus cards, one with an upgrade and one with a wild card.
    private const int Cycle = 9;
    private const int Shift = 4;

    private static readonly TablePacks[] all =
    [
        new(0, [1]), new(1_000, [2, 4]), new(5_000, [3, 5]), new(20_000, [4, 5]), new(100_000, [4, 6]), new(500_000, [5, 6]), new(2_000_000, [6, 6]),
    ];

    /// <summary>The number of a day, by which the tables of all players agree.</summary>
    public static int DayOf(DateTimeOffset now) => (int)(now.ToUnixTimeSeconds() / 86_400);

    /// <summary>The packs of a match at a table with this buy-in.</summary>
    public static IReadOnlyList<PackKind> At(int buyIn, int day) => all.Last(entry => entry.BuyIn <= buyIn).On(day);

    /// <summary>Gives each of the packs a turn of its own.</summary>
    public static List<PromisedPack> Promise(IReadOnlyList<PackKind> packs, Random random)
    {
        var turns = Enumerable.Range(FirstTurn, LastTurn - FirstTurn + 1).ToArray();
        random.Shuffle(turns);
        return [.. packs.Zip(turns.Take(packs.Count).Order(), (pack, turn) => new PromisedPack(pack.Id, turn))];
    }

    /// <summary>What the lobby's tiles show.</summary>
    public static JsonArray Describe(int day) => [.. all.Select((entry, index) =>
    {
        var packs = entry.On(day);
        var top = index + 1 < all.Length ? all[index + 1].BuyIn - 1 : int.MaxValue;
        return new JsonObject
        {
            ["dFr"] = new JsonObject { ["min"] = entry.BuyIn, ["max"] = top },
            ["gRs"] = new JsonArray([.. packs.Select(pack => JsonValue.Create(pack.RarityAtTable))]),
            ["nGp"] = packs.Count,
            ["hCb"] = packs.Any(pack => pack.BonusCards > 0) ? 1 : 0,
            ["rBt"] = packs.Where(pack => pack is { Extra: PackExtra.Upgrade, Rarity: >= LowestMarked }).Sum(pack => pack.Rarity),
            ["rMb"] = packs.Max(pack => pack.Upgrade),
        };
    })];

    private IReadOnlyList<PackKind> On(int day)
    {
        var plain = Rarities.Select(rarity => new PackKind(rarity));
        var best = Rarities[^1];
        return ((day + Shift * Array.IndexOf(all, this)) % Cycle) switch
        {
            // There is no picture for a plain pack of rarity 1 with bonus cards.
            0 when best > 1 => [.. plain.SkipLast(1), new(best, PackExtra.BonusCards)],
            3 when best < PackKind.HighestRarity => [.. plain.SkipLast(1), new(best + 1, PackExtra.Upgrade)],
            6 => [.. plain, new(Math.Max(best, PackKind.LowestWildCard), PackExtra.Wild)],
            _ => [.. plain],
        };
    }
}
