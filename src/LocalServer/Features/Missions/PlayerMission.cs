using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The client's numbers. All but the daily one are called ad-hoc.</summary>
public enum MissionKind { Daily = 1, PurchaseOnly = 3, PurchaseAndPlay = 4, PlayOnly = 5 }

/// <summary>Challenges that open one after another.</summary>
public sealed class PlayerMission
{
    public int Id;
    public MissionKind Kind;
    public DateTimeOffset Began;
    public DateTimeOffset Ends;
    public List<PlayerChallenge> Challenges = [];

    /// <summary>For the whole mission. The daily one has none.</summary>
    public Reward Prize = new();

    public bool IsPaid;

    /// <summary>True once a message has opened by itself to show it.</summary>
    public bool IsAnnounced;

    /// <summary>Null when all are done.</summary>
    internal PlayerChallenge? Active => Challenges.Find(challenge => !challenge.IsDone);

    internal IEnumerable<PlayerChallenge> Uncollected => Challenges.Where(challenge => challenge is { IsDone: true, IsPaid: false });

    internal bool IsDaily => Kind == MissionKind.Daily;

    /// <summary>The daily mission runs until all is collected, so that the table's panel can still lead to the last prize.</summary>
    private string Status
    {
        get
        {
            if (IsDaily)
                return Challenges.TrueForAll(challenge => challenge.IsPaid) ? "A" : "I";
            if (Active != null)
                return "I";
            return IsPaid ? "A" : "C";
        }
    }

    internal int OrderOf(PlayerChallenge challenge) => Challenges.IndexOf(challenge) + 1;

    internal JsonObject Describe(Visit visit) => new()
    {
        ["mId"] = Id.ToString(),
        ["mTe"] = (int)Kind,
        ["mSs"] = Status,
        ["cCId"] = OrderOf(Active ?? Challenges[^1]),
        ["eDIl"] = visit.Now.SecondsUntil(Ends),
        ["gLt"] = Prize.Describe(),
        ["chs"] = new JsonArray([.. Challenges.Select(challenge => challenge.Describe(OrderOf(challenge), StatusOf(challenge), visit.Brand))]),
    };

    /// <summary>Returns an entry of "chs", for a challenge that a match or a purchase has counted for.</summary>
    internal JsonObject DescribeChange(PlayerChallenge challenge) => new()
    {
        ["mId"] = Id.ToString(),
        ["mTe"] = (int)Kind,
        ["mSs"] = Status,
        ["oId"] = OrderOf(challenge),
        ["uCPs"] = challenge.Progress,
        ["sts"] = StatusOf(challenge),
        ["rGs"] = challenge.IsPaid ? PayoutOf(challenge).Describe() : [],
    };

    internal static Payout PayoutOf(PlayerChallenge challenge) => new(challenge.Prize, challenge.Winnings);

    private string StatusOf(PlayerChallenge challenge)
    {
        if (challenge.IsDone)
            return challenge.IsPaid ? "A" : "C";
        return challenge == Active ? "I" : "L";
    }
}

/// <summary>A prize as it is paid, with its additional coins worked out.</summary>
/// <param name="Winnings">The coins of which the prize promises a share.</param>
internal sealed record Payout(Reward Prize, long Winnings)
{
    internal Reward Goods => Prize with { Coins = Prize.Coins + Additional };

    private long Additional => Winnings * Prize.MoreCoinsPercent / 100;

    public JsonArray Describe()
    {
        var hasShare = Prize.MoreCoinsPercent > 0;
        var goods = Prize.Describe(alwaysWithCoins: hasShare);
        if (hasShare)
            goods[0]!["eDa"] = new JsonObject { ["oc"] = Prize.Coins, ["ac"] = Additional };
        return goods;
    }
}
