using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A chest on the bar of a timed event.</summary>
/// <param name="Kind">Its picture: from 1, wood, to 5, royal.</param>
/// <param name="Points">0 for a free chest.</param>
public sealed record EventChest(int Kind, int Points, Reward Prize);

/// <summary>How far a player has come in a timed event. Whoever has collected all chests gets a higher row.</summary>
public sealed class PlayerEvent
{
    private const int RichestPack = 6;

    // The prizes are in buy-ins of the player's room. The free chest lets him see at once what collecting is like.
    private static readonly (int Kind, int Points, int BuyIns)[] row = [(1, 0, 1), (1, 12, 1), (2, 36, 2), (3, 66, 4), (4, 104, 6), (5, 150, 10)];

    /// <summary>The turn's number, which is also the event's id.</summary>
    public int Id;

    /// <summary>Counts the player's events from 0.</summary>
    public int Number;
    public int BuyIn;
    public int Row;
    public int Points;

    /// <summary>The places of the chests of this row that have been paid.</summary>
    public List<int> Paid = [];

    /// <summary>The match that has earned points last, and how many.</summary>
    public int MatchId;
    public int MatchPoints;

    /// <summary>The chests of the present row. Their places count from 0.</summary>
    public IReadOnlyList<EventChest> Chests => [.. row.Select((chest, place) => new EventChest(chest.Kind, PointsOf(place), PrizeOf(place)))];

    /// <summary>The chest that the points reach next, or the last one.</summary>
    internal EventChest Next => Chests.FirstOrDefault(chest => chest.Points > 0 && chest.Points >= Points) ?? Chests[^1];

    /// <summary>The place of a chest that waits to be collected; null if there is none.</summary>
    internal int? NextReady => Enumerable.Range(0, row.Length).Where(IsReady).Select(place => (int?)place).FirstOrDefault();

    public bool IsReady(int place) => place >= 0 && place < row.Length && Points >= PointsOf(place) && !Paid.Contains(place);

    /// <summary>Marks the chest as paid, and begins the next row after the last one. Points beyond that chest count there.</summary>
    /// <returns>The prize.</returns>
    public Reward Collect(int place)
    {
        var prize = PrizeOf(place);
        Paid.Add(place);
        if (Paid.Count == row.Length)
        {
            Points -= PointsOf(row.Length - 1);
            Paid = [];
            Row++;
        }
        return prize;
    }

    /// <returns>The points of the match so far.</returns>
    public int Earn(int points, int matchId)
    {
        if (MatchId != matchId)
            (MatchId, MatchPoints) = (matchId, 0);
        Points += points;
        return MatchPoints += points;
    }

    public JsonArray DescribeChests() => [.. Chests.Select((chest, place) => new JsonObject
    {
        ["tHd"] = chest.Points,
        ["sSe"] = Paid.Contains(place) ? "A" : IsReady(place) ? "C" : "I",
        ["oId"] = place,
        ["sAId"] = chest.Kind,
        ["gLt"] = chest.Prize.Describe(),
    })];

    /// <summary>Each row asks for half as much again as the one before it.</summary>
    private int PointsOf(int place) => row[place].Points * (2 + Row) / 2;

    private Reward PrizeOf(int place)
    {
        var prize = new Reward { Coins = (long)row[place].BuyIns * BuyIn * (2 + Row) / 2 };
        return place switch
        {
            0 => prize,
            1 or 3 => prize with { Packs = [new(Count: 1, Rarity: Math.Min(1 + place + Row, RichestPack))] },
            2 or 4 => prize with { Vouchers = [new(Count: place / 2, BuyIn)] },
            _ => prize with { Packs = [new(Count: 1, Rarity: Math.Min(5 + Row, RichestPack))], Vouchers = [new(Count: 2, BuyIn)] },
        };
    }
}
