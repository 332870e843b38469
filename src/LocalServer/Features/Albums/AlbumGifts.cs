using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The gifts that a player buys with cards he had already. They grow over five levels.</summary>
public sealed class AlbumGifts
{
    public const int Price = 40;
    public const int HighestLevel = 5;
    private const int GiftsForNextLevel = 5;
    private const int LevelOfGems = 16;

    private static readonly TimeSpan pause = TimeSpan.FromHours(1);

    /// <summary>The kavrels of cards that came twice.</summary>
    public int Kavrels;

    public int Level = 1;

    /// <summary>Gifts opened at this level. At the highest level the count stays full.</summary>
    public int Points;

    public DateTimeOffset? Next;

    internal bool IsReady(DateTimeOffset now) => Kavrels >= Price && SecondsUntilNext(now) == 0;

    /// <summary>Takes the price, and begins the pause and perhaps the next level.</summary>
    /// <returns>What was in the chosen gift, then what was in the other two.</returns>
    internal Reward[] Open(Visit visit)
    {
        var prizes = PrizesFor(visit.Player.Level);
        visit.Random.Shuffle(prizes);
        Kavrels -= Price;
        Next = visit.Now + pause;
        Points = Math.Min(Points + 1, GiftsForNextLevel);
        if (Points == GiftsForNextLevel && Level < HighestLevel)
        {
            Level++;
            Points = 0;
        }
        return prizes;
    }

    internal Reward BestPrize(int playerLevel) => PrizesFor(playerLevel)[0];

    /// <summary>Adds what the album's data and a gift's answer say of the gifts. They name four of the figures differently, so both names are sent.</summary>
    internal void Describe(JsonObject answer, Visit visit)
    {
        answer["cDIl"] = SecondsUntilNext(visit.Now);
        answer["sTd"] = Price;
        Set(Points, "cGPs", "cGp");
        Set(GiftsForNextLevel, "tGPs", "tGp");
        Set(Level, "gLl", "gLv");
        Set(Kavrels, "nDSs", "nDs");
        var best = BestPrize(visit.Player.Level);
        answer["mPe"] = best.Coins;
        answer["mGs"] = best.DescribeWrapped();

        void Set(int value, params string[] keys) => Array.ForEach(keys, key => answer[key] = value);
    }

    private long SecondsUntilNext(DateTimeOffset now) => Next is { } next ? now.SecondsUntil(next, atMost: pause) : 0;

    /// <summary>The best one first. Gems are for players who can use them.</summary>
    private Reward[] PrizesFor(int playerLevel) =>
    [
        new() { Coins = 4_000 * Level, Packs = [new(Count: 1, Rarity: Level + 1)], Gems = playerLevel >= LevelOfGems ? 2 * Level : 0 },
        new() { Coins = 1_000 * Level, Packs = [new(Count: 1, Rarity: Level)] },
        new() { Coins = 1_500 * Level },
    ];
}
