using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What a challenge counts, by the client's numbers.</summary>
public enum ChallengeKind
{
    Play = 1,
    Win = 2,
    WinInARow = 3,
    EarnCoins = 4,
    BuyIns = 19,
    WinWithMultiplier = 23,
    WinWithMultiplierInARow = 24,
    Kavrels = 25,

    /// <summary>The five numbers after it ask for two to six purchases.</summary>
    Purchase = 26,
    WinRounds = 32,
    WinRoundsWithGin = 33,
}

/// <summary>One task of a mission, and how far the player has come.</summary>
public sealed class PlayerChallenge
{
    /// <summary>The multiplier that the two kinds which name one ask for.</summary>
    public const int Multiplier = 2;

    public ChallengeKind Kind;
    public int Goal;

    /// <summary>The lowest buy-in that counts.</summary>
    public int Bet;

    public Reward Prize = new();
    public bool IsSuper;
    public int Progress;
    public bool IsPaid;

    /// <summary>The coins won in the matches that have counted for it. Additional coins are a share of them.</summary>
    public long Winnings;

    internal bool IsDone => Progress >= Goal;

    internal bool IsPurchase => Kind is >= ChallengeKind.Purchase and < ChallengeKind.WinRounds;

    private bool NeedsMultiplier => Kind is ChallengeKind.WinWithMultiplier or ChallengeKind.WinWithMultiplierInARow;

    /// <summary>The client marks the tables by the same rule.</summary>
    /// <param name="topMultiplier">The highest that the table can pay.</param>
    internal bool CountsAt(long buyIn, double topMultiplier) => !IsPurchase && buyIn >= Bet && (!NeedsMultiplier || topMultiplier >= Multiplier);

    internal void Count(MatchResult match, Brand brand)
    {
        var isWin = match.Outcome == MatchOutcome.Won && (!NeedsMultiplier || match.Multiplier >= Multiplier);
        var isFinished = match.Outcome != MatchOutcome.Quit;
        var gained = KindFor(brand) switch
        {
            ChallengeKind.Play => isFinished ? 1 : 0,
            ChallengeKind.EarnCoins => match.Winnings,
            ChallengeKind.BuyIns => isFinished ? match.BuyIn : 0,
            // The client marks every table for it, so a plain win counts as one.
            ChallengeKind.Kavrels => isWin ? (int)match.Multiplier : 0,
            ChallengeKind.WinRounds => match.RoundsWon,
            ChallengeKind.WinRoundsWithGin => match.RoundsWonWithGin,
            _ => isWin ? 1 : 0,
        };
        var endsRow = !isWin && Kind is ChallengeKind.WinInARow or ChallengeKind.WinWithMultiplierInARow;
        Progress = endsRow ? 0 : (int)Math.Min(Goal, Progress + gained);
        Winnings += match.Winnings;
    }

    internal JsonObject Describe(int order, string status, Brand brand) => new()
    {
        ["oId"] = order,
        ["tId"] = (int)KindFor(brand),
        ["thd"] = NeedsMultiplier ? new JsonArray(Goal, Multiplier) : new JsonArray(Goal),
        ["cSs"] = status,
        ["uCPs"] = Progress,
        ["bet"] = Bet,
        ["bOr"] = "N",
        ["pre"] = Prize.Coins,
        ["nSLt"] = 0,
        ["cBr"] = IsSuper ? "S" : "",
        ["gLt"] = Prize.Describe(),
    };

    /// <summary>Only Kavrels has Gin, and a player may change brands in the middle of a day.</summary>
    private ChallengeKind KindFor(Brand brand) => Kind == ChallengeKind.WinRoundsWithGin && brand != Brand.Kavrels ? ChallengeKind.WinRounds : Kind;
}
