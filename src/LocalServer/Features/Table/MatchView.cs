namespace LocalServer;

/// <summary>The state of a match, with the numbers that it has on the wire.</summary>
public enum MatchState { Deal, Pass, Play, BetweenRounds, GameOver }

/// <param name="Id">It begins with the seat letter of whoever laid the meld.</param>
public sealed record MeldOnTable(string Id, string Cards);

/// <summary>A copy of a match as one of its players would see it with all cards open. Cards are strings of their codes.</summary>
public sealed record MatchView
{
    public required string GameId { get; init; }
    public required TableOffer Table { get; init; }

    /// <summary>The player's seat: "W" or "N".</summary>
    public required string Seat { get; init; }

    public required MatchState State { get; init; }
    public required int Round { get; init; }
    public required bool IsPlayersTurn { get; init; }

    /// <summary>In the order in which the cards came, which is not the order on the player's screen.</summary>
    public required string Hand { get; init; }

    public required string OpponentHand { get; init; }

    /// <summary>From the bottom to the top.</summary>
    public required string Pile { get; init; }

    /// <summary>The card that is drawn next comes first.</summary>
    public required string Deck { get; init; }

    /// <summary>In the order in which they were laid. Gin has none.</summary>
    public required IReadOnlyList<MeldOnTable> Melds { get; init; }

    /// <summary>True if the player is on turn and has yet to discard.</summary>
    public required bool HasDrawn { get; init; }

    public required int Score { get; init; }
    public required int OpponentScore { get; init; }

    /// <summary>How often the turn has passed to the player in this match.</summary>
    public required int Turns { get; init; }

    /// <summary>Of the turn, or of the pause between two rounds.</summary>
    public required double SecondsLeft { get; init; }

    /// <summary>The name of the deal that is taught in the first round; null in an ordinary match.</summary>
    public required string? Lesson { get; init; }

    /// <summary>The player has sent a move that the lesson doesn't ask for, or has let his time run out.</summary>
    public required bool HasLeftLesson { get; init; }

    public int DeckCount => Deck.Length / 2;
}
