namespace LocalServer;

public enum MatchOutcome { Won, Lost, Quit }

/// <summary>How a match ended for one of its players. It knows neither the opponent nor what the loser has paid.</summary>
/// <remarks><see cref="Match.Settle"/> fills it, and <see cref="Payouts.Settle"/> adds the coins.</remarks>
/// <param name="Game">The game's letter: G, C or T.</param>
public sealed record MatchResult(MatchOutcome Outcome, string Game, long BuyIn)
{
    public string TableId { get; init; } = "";
    public string SubVariant { get; init; } = "R";
    public int RoundsWon { get; init; }
    public int RoundsWonWithGin { get; init; }

    /// <summary>The coins that the match has paid him, his own buy-in included.</summary>
    public long Winnings { get; init; }

    /// <summary>The multiplier with which the match has ended.</summary>
    public double Multiplier { get; init; } = 1;

    /// <summary>The highest multiplier of the table.</summary>
    public double TopMultiplier { get; init; } = 1;

    /// <summary>True if its experience has brought a level, which the player has already.</summary>
    public bool BringsLevel { get; init; }

    public int Rounds { get; init; }

    /// <summary>The rounds won by gin or by a hunt.</summary>
    public int GinsOrHunts { get; init; }

    /// <summary>The rounds won by knocking or by going out in the usual way. An undercut is neither.</summary>
    public int Knocks { get; init; }

    /// <summary>True if it isn't counted, so that the lesson of its number is still to come.</summary>
    public bool PutsOffLesson { get; init; }
}
