using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>An original quest counts how matches end. A boost quest pays in bags, which are promised at the first deal.</summary>
public enum QuestKind { Original, Boost }

/// <summary>A stage of a player's quest.</summary>
public sealed class PlayerQuestStage
{
    /// <summary>The points of the whole quest at which the stage is done.</summary>
    public long Target;

    public Reward Prize = new();
    public bool IsPaid;

    /// <summary>The goods are what a stage is played for, and its coins come on top.</summary>
    internal Reward Main => HasGoods ? Prize with { Coins = 0 } : Prize;

    internal Reward Secondary => HasGoods ? new() { Coins = Prize.Coins } : new();

    private bool HasGoods => Prize.Packs.Count + Prize.Vouchers.Count > 0;
}

/// <summary>A chain of stages, and how far a player has come.</summary>
public sealed class PlayerQuest
{
    private const int WinPoints = 100;
    private const int LossPoints = 40;
    private const int MatchesPerMomentum = 2;

    private static readonly double[] originalFactors = [1, 1.5, 2];
    private static readonly double[] boostFactors = [1, 2, 3];
    private static readonly TimeSpan momentumLength = TimeSpan.FromMinutes(30);

    public int Id;
    public QuestKind Kind;
    public string Name = "";

    /// <summary>The letter of the game for which the player's client got the filters last: that of his running match, or else of its brand.</summary>
    public string Game = "G";

    /// <summary>The lowest buy-in that counts.</summary>
    public int MinBuyIn;

    public long Points;
    public List<PlayerQuestStage> Stages = [];

    /// <summary>From 0.</summary>
    public int MomentumLevel;

    /// <summary>The matches since the momentum grew last.</summary>
    public int MomentumMatches;

    public DateTimeOffset MomentumEnds;

    internal bool IsComplete => Points >= Stages[^1].Target;

    /// <summary>From 1. A finished quest stays at its last stage.</summary>
    internal int CurrentStage => Math.Min(StagesDone + 1, Stages.Count);

    internal int StagesDone => Stages.Count(stage => Points >= stage.Target);

    /// <summary>The stages whose prizes wait to be collected.</summary>
    internal List<PlayerQuestStage> Unpaid => Stages.FindAll(stage => Points >= stage.Target && !stage.IsPaid);

    private double[] Factors => Kind == QuestKind.Boost ? boostFactors : originalFactors;

    /// <summary>The client looks at a table in the same way: its filters can't tell Contract from tiles, and name all other rules of a game.</summary>
    internal bool CountsAt(string game, long buyIn) => QuestPlans.IsGin(game) == QuestPlans.IsGin(Game) && buyIn >= MinBuyIn;

    internal double FactorAt(DateTimeOffset now) => now < MomentumEnds ? Factors[MomentumLevel] : 1;

    /// <param name="promised">The points of the bags that the client has been told of.</param>
    internal void Count(MatchOutcome outcome, long promised, DateTimeOffset now)
    {
        var gained = Kind == QuestKind.Boost ? promised : (long)(FactorAt(now) * outcome switch
        {
            MatchOutcome.Won => WinPoints,
            MatchOutcome.Lost => LossPoints,
            _ => 0,
        });
        Points = Math.Min(Points + gained, Stages[^1].Target);
        if (outcome != MatchOutcome.Quit)
            StrengthenMomentum(now);
    }

    internal void StrengthenMomentum(DateTimeOffset now)
    {
        if (now >= MomentumEnds)
            MomentumLevel = MomentumMatches = 0;
        MomentumEnds = now + momentumLength;
        if (MomentumLevel == Factors.Length - 1 || ++MomentumMatches < MatchesPerMomentum)
            return;
        MomentumLevel++;
        MomentumMatches = 0;
    }

    internal int IdOf(PlayerQuestStage stage) => 10 * Id + Stages.IndexOf(stage) + 1;

    internal JsonObject Describe(Turn turn, DateTimeOffset now)
    {
        var quest = new JsonObject
        {
            ["qId"] = Id,
            ["rDn"] = Name,
            ["qCTe"] = Kind == QuestKind.Boost ? "I" : "E",
            ["sTe"] = State,
            ["rId"] = QuestPlans.RewardId,
            ["nSs"] = Stages.Count,
            ["sDe"] = turn.StartsAt.ToUnixTimeSeconds(),
            ["eDe"] = turn.EndsAt.ToUnixTimeSeconds(),
            ["cSDa"] = DescribeStage(),
            ["cMDa"] = DescribeMomentum(now),
            ["cQSDa"] = DescribeDone(),
            ["sDTs"] = new JsonArray([.. Stages.Select(stage => JsonValue.Create(stage.Target))]),
            ["gLt"] = new JsonArray([.. Stages.Select(stage => stage.Prize.DescribeWrapped())]),
            ["mGLt"] = new JsonArray([.. Stages.Select(stage => stage.Main.DescribeWrapped())]),
            ["sGLt"] = new JsonArray([.. Stages.Select(stage => stage.Secondary.DescribeWrapped())]),
        };
        if (Kind == QuestKind.Original)
            quest["dFr"] = QuestPlans.Filter(Game, MinBuyIn, int.MaxValue);
        else
            quest["uIGQDa"] = QuestPlans.BagFilters(Game, MinBuyIn);
        return quest;
    }

    /// <summary>Returns the answer to "endGameSingle".</summary>
    /// <param name="paid">The prizes that the match has paid.</param>
    internal JsonObject DescribeAfterMatch(Reward paid, long balance, DateTimeOffset now) => Answers.Success(
        ("qId", Id),
        ("cDa", paid.Coins),
        ("tBe", balance),
        ("sTe", State),
        ("sDa", DescribeStage()),
        ("mDa", DescribeMomentum(now)),
        ("cQSDa", DescribeDone()),
        ("gLt", new JsonArray(paid.DescribeWrapped())));

    private int State => IsComplete ? 2 : 1;

    private JsonObject DescribeStage() => new()
    {
        ["cSNm"] = CurrentStage,
        ["sDp"] = CurrentStage > 1 ? Stages[CurrentStage - 2].Target : 0,
        ["cDp"] = Points,
        ["tDp"] = Stages[CurrentStage - 1].Target,
    };

    private JsonObject DescribeMomentum(DateTimeOffset now)
    {
        var hasLapsed = now >= MomentumEnds;
        var level = hasLapsed ? 0 : MomentumLevel;
        var isTop = level == Factors.Length - 1;
        return new()
        {
            ["cMSNm"] = level + 1,
            ["sMDp"] = 0,
            ["cMDp"] = isTop ? MatchesPerMomentum : hasLapsed ? 0 : MomentumMatches,
            ["tMDp"] = MatchesPerMomentum,
            ["eDe"] = hasLapsed ? 0 : MomentumEnds.ToUnixTimeSeconds(),
            ["fAr"] = Factors[level],
            ["nMSr"] = isTop ? -1 : Factors[level + 1],
        };
    }

    private JsonArray DescribeDone() => [.. Stages.Take(StagesDone).Select((stage, index) => new JsonObject
    {
        ["sId"] = IdOf(stage),
        ["sNm"] = index + 1,
        ["sTe"] = stage.IsPaid ? "A" : "C",
    })];
}
