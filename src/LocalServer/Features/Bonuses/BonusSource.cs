using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The client's numbers for the kinds of bonus.</summary>
public enum BonusType
{
    Hourly = 1,
    Connect = 4,
    General = 5,
    Gift = 8,
    Invite = 10,
    Daily = 12,
    LobbyVideo = 16,
    DailyVideo = 19,
    HourlyVideo = 20,
    LevelUpVideo = 23,
    LosingStreakVideo = 24,
    Redeem = 25,
}

/// <summary>What a claim brings.</summary>
/// <param name="Line">The line of the daily pay table that was drawn.</param>
public sealed record Award(Reward Goods, int Line = 0)
{
    // The client appends "cGs" to the goods list, so the coins stand in only one of the two.
    internal JsonObject Describe(BonusType type) => new()
    {
        ["bTe"] = (int)type,
        ["cGs"] = Goods.Coins,
        ["rGs"] = (Goods with { Coins = 0 }).Describe(),
        ["gIx"] = Line,
    };
}

/// <summary>A feature that has bonuses. It notes that one has been claimed and says what it brings; <see cref="Bonuses"/> credits that.</summary>
public abstract class BonusSource : Feature
{
    /// <summary>Returns the records for a login.</summary>
    public abstract IEnumerable<JsonObject> Describe(Visit visit);

    /// <summary>Returns null for the type of another source, and for a bonus that is not due.</summary>
    public abstract Award? TryClaim(Visit visit, BonusType type, Request request);

    /// <summary>The same for a zone that is claimed by its action value.</summary>
    public virtual Reward? TryClaimZone(Visit visit, string value) => null;

    protected static JsonObject Record(BonusType type, bool isEntitled, params long[] coins) => new()
    {
        ["bTe"] = (int)type,
        ["cGs"] = new JsonArray([.. coins.Select(amount => JsonValue.Create(amount))]),
        ["iEd"] = isEntitled ? 1 : 0,
    };
}
