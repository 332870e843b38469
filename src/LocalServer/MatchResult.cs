namespace LocalServer;

public enum MatchOutcome { Won, Lost, Quit }

/// <summary>How a match ended for one of its players.</summary>
/// <param name="Game">The game's letter: G, C or T.</param>
public sealed record MatchResult(MatchOutcome Outcome, string Game, long BuyIn)
{
    public string TableId { get; init; } = "";
    public string SubVariant { get; init; } = "R";
    public int Score { get; init; }
    public int OpponentScore { get; init; }
}
