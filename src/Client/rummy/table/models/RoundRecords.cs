using cardGames.models;

namespace rummy.models;

/// <summary>One player's result of a round, as the server gives it.</summary>
public class PlayerRoundResults
{
    public int TotalPoints { get; set; }

    public int RoundPoints { get; set; }

    /// <summary>-1 when the result doesn't tell it.</summary>
    public int Deadwood { get; set; } = -1;

    public override string ToString() => $"total points: {TotalPoints}\nround points: {RoundPoints}\n"
        + (Deadwood == -1 ? "" : $"deadwood: {Deadwood}\n");
}

/// <summary>How a Gin round has ended.</summary>
/// <param name="Seats">In the order of the server's seats.</param>
/// <param name="RoundData">Null if the server has sent none.</param>
public sealed record GinRoundResult(PlayerRoundResults[] Seats, bool IsGin, bool IsUndercut, EndGameExtraData? RoundData);

public class RummyRoundResults : RoundResults;

/// <summary>One player's summary of a round.</summary>
public class PlayerRoundData(int roundScore, IEnumerable<Meld> playerRoundMelds, bool isGin, bool isKnocked)
{
    public int roundScore { get; } = roundScore;

    public List<Meld> playerRoundMelds { get; } = [.. playerRoundMelds];

    public bool isGin { get; } = isGin;

    public bool isKnocked { get; } = isKnocked;
}
