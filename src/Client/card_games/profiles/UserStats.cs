namespace cardGames.models;

public abstract class UserStats
{
    /// <summary>When they were last kept on the device, in seconds since 1970.</summary>
    public long SaveTimeStamp { get; set; }

    public int RoundPlayed { get; set; }

    public int ArenaPlayed { get; set; }

    public long CoinsWon { get; set; }

    public long BiggestCoinsWin { get; set; }

    public int sessionWins { get; set; }

    public int sessionLoses { get; set; }

    public int sessionWinsInRow { get; set; }

    public int sessionLosesInRow { get; set; }

    /// <summary>How the latest games ended, one digit each.</summary>
    public List<int> FiveGamesState { get; set; } = [];

    public int SessionMatchedPlayed => sessionWins + sessionLoses;
}
