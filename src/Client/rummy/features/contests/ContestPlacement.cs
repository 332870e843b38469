namespace rummy.views;

/// <summary>Chooses the clip in which the contest's panel shows what a game has done to the player's place.</summary>
public static class ContestPlacement
{
    /// <summary>For a player who has lost places.</summary>
    public const string None = "None";

    /// <summary>It begins with the ranks from before the move.</summary>
    public const string OnePlaceUp = "Contest_Placement_Small_up_normal";

    /// <param name="startRank">0 for a player who has only now entered.</param>
    /// <param name="rows">The number of rows around the player, his own included.</param>
    /// <returns>Null for a number of rows that the panel can't show.</returns>
    public static string? ClipFor(int startRank, int rank, int rows, bool startedWithTwoRows) => (startRank, rank, rows) switch
    {
        (_, _, < 1 or > 3) => null,
        (0, _, 1) => "Entering_The_Contest_Rank1_empty",
        (0, 1, 2) => "Entering_The_Contest_Rank1_outof2",
        (0, _, 2) => "Entering_The_Contest_Rank2_outof2",
        (0, 1, _) => "Entering_The_Contest_Rank1_outof3",
        (0, _, _) => "Entering_The_Contest",
        (_, _, 1) => "Contest_Placement_Rank1_empty",
        (_, 1, 2) => "Contest_Placement_Rank1_outof2",
        (_, _, 2) => "Contest_Placement_Rank2_outof2",
        (1, 1, _) => "Contest_Placement_Nomove_Rank1",
        _ when rank == startRank => "Contest_Placement_Nomove",
        _ when rank > startRank => None,
        (_, 1, _) when startedWithTwoRows => "Contest_Placement_Rank1_2to3",
        (2, 1, _) => "Contest_Placement_Small_up",
        (_, 1, _) => "Contest_Placement_Rank1",
        _ when startedWithTwoRows => "Contest_Placement_2to3",
        _ when startRank == rank + 1 => OnePlaceUp,
        _ => "Contest_Placement",
    };
}
