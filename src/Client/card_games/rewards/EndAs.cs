namespace cardGames;

/// <summary>How a match has ended for the player.</summary>
public enum EndAs { Win = 0, Lose = 1, Quit = 2, OpponentQuit = 3, TieWin = 4, TieLose = 5 }

public static class EndAsExtensions
{
    /// <summary>A tie is no win here, whoever gets its prize.</summary>
    public static bool IsWin(this EndAs endAs) => endAs is EndAs.Win or EndAs.OpponentQuit;

    public static bool IsQuit(this EndAs endAs) => endAs is EndAs.Quit or EndAs.OpponentQuit;
}
