using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Lays out new quests: their stages take about ten matches, and their prizes are measured in the lowest buy-in that counts.</summary>
internal static class QuestPlans
{
    /// <summary>All quests share it, so the messages that name it fit the next quest too.</summary>
    public const int RewardId = 1;

    private const int FirstBagTurn = 2;
    private const int LastBagTurn = 6;
    private const int AwardsPerMatch = 3;
    private const int PointsPerBag = 10;

    private static readonly long[] originalTargets = [100, 250, 450, 700, 1_000];
    private static readonly long[] boostTargets = [60, 150, 270, 420, 600];
    private static readonly int[] buyInsAsPrize = [1, 2, 3, 5, 10];

    private static readonly string[] names =
        ["Road to the Castle", "The Knight's Trail", "Over the Mountains", "The Market Run", "The Amber Route", "The Shepherd's Walk", "The Queen's Highway"];

    /// <summary>From which multiple of the quest's lowest buy-in a table gives bags, and how many with each award.</summary>
    private static readonly (double BuyIns, int Count)[] bags = [(1, 1), (2.5, 2), (5, 3)];

    /// <param name="bet">The lowest buy-in that is to count.</param>
    public static PlayerQuest Plan(Visit visit, int id, QuestKind kind, int bet)
    {
        var targets = kind == QuestKind.Boost ? boostTargets : originalTargets;
        return new()
        {
            Id = id,
            Kind = kind,
            Name = names[(id - 1) % names.Length],
            Game = visit.Brand.Game(),
            MinBuyIn = bet,
            Stages = [.. targets.Select((target, index) => new PlayerQuestStage { Target = target, Prize = PrizeOf(index, bet, visit.Player.Level >= Albums.MinLevel) })],
        };
    }

    /// <summary>In a filter, Contract and tiles for clients of every brand.</summary>
    public const string AnyContract = "5";

    public static bool IsGin(string game) => game == "G";

    /// <summary>Names every variant and sub-variant: a filter without them would fit no table.</summary>
    public static JsonObject Filter(string game, int min, int max)
    {
        var tables = Rooms.Tables.Concat(SpecialTables.All).Concat(TestTables.All).Where(table => IsGin(table.Game) == IsGin(game)).ToList();
        return new()
        {
            ["gMe"] = game,
            ["gVt"] = Letters(table => table.Variant),
            ["gSVt"] = Letters(table => table.SubVariant),
            ["min"] = min,
            ["max"] = max,
        };

        JsonArray Letters(Func<TableOffer, string> letter) => [.. tables.Select(letter).Distinct().Select(each => JsonValue.Create(each))];
    }

    /// <summary>Returns the tables that count for a boost quest, with the bag that each gives.</summary>
    public static JsonArray BagFilters(string game, int minBuyIn) => [.. bags.Select((bag, rank) => new JsonObject
    {
        ["dFr"] = Filter(game, LowestBuyIn(rank, minBuyIn), rank + 1 < bags.Length ? LowestBuyIn(rank + 1, minBuyIn) - 1 : int.MaxValue),
        ["bgDt"] = new JsonObject { ["bId"] = rank, ["qty"] = bag.Count },
    })];

    /// <summary>Draws the awards of a match at a table that counts. Each has a turn of its own.</summary>
    public static List<BagAward> DrawBags(Visit visit, PlayerQuest quest, long buyIn)
    {
        var rank = Enumerable.Range(0, bags.Length).Last(rank => buyIn >= LowestBuyIn(rank, quest.MinBuyIn));
        var points = (int)(PointsPerBag * bags[rank].Count * quest.FactorAt(visit.Now));
        var turns = Enumerable.Range(FirstBagTurn, LastBagTurn - FirstBagTurn + 1).ToArray();
        visit.Random.Shuffle(turns);
        return [.. turns.Take(AwardsPerMatch).Order().Select(turn => new BagAward(turn, rank, bags[rank].Count, points))];
    }

    private static int LowestBuyIn(int rank, int minBuyIn) => (int)(bags[rank].BuyIns * minBuyIn);

    private static Reward PrizeOf(int stage, int bet, bool withPacks)
    {
        var prize = new Reward { Coins = (long)buyInsAsPrize[stage] * bet };
        return stage switch
        {
            0 => prize,
            2 when withPacks => prize with { Packs = [new(Count: 1, Rarity: 2)] },
            4 when withPacks => prize with { Packs = [new(Count: 1, Rarity: 5)] },
            4 => prize with { Vouchers = [new(Count: 3, bet)] },
            _ => prize with { Vouchers = [new(Count: 1, bet)] },
        };
    }
}

/// <summary>Bags that a boost quest gives at a turn of the match.</summary>
/// <param name="Rank">From 0.</param>
/// <param name="Points">With the momentum.</param>
public sealed record BagAward(int Turn, int Rank, int Count, int Points);
