using common;

namespace rummy.models;

public class GamesPlayed(int ginGames, int contractGames, int tessoraGamesPlayed)
{
    public int GinGamesPlayed { get; private set; } = ginGames;

    public int ContractGamesPlayed { get; private set; } = contractGames;

    public int TessoraGamesPlayed { get; private set; } = tessoraGamesPlayed;

    public int Of(GameType game) => game switch
    {
        GameType.Gin => GinGamesPlayed,
        GameType.Contract => ContractGamesPlayed,
        GameType.Tessora => TessoraGamesPlayed,
        _ => 0,
    };

    /// <summary>Counts a match at its first deal, or on the return to it. A login's counts never include the match that is still running.</summary>
    /// <param name="number">The server's number of this match. It is that of the match before if this one is not to be counted.</param>
    public void CountUpTo(GameType game, int number)
    {
        for (var games = Of(game); games < number; games++)
            IncreaseGamePlayed(game);
    }

    public void IncreaseGamePlayed(GameType game)
    {
        switch (game)
        {
            case GameType.Gin: GinGamesPlayed++; break;
            case GameType.Contract: ContractGamesPlayed++; break;
            case GameType.Tessora: TessoraGamesPlayed++; break;
        }
        LoggerController.Write($"Increase game played to Gin:{GinGamesPlayed}, Contract:{ContractGamesPlayed}, Tessora:{TessoraGamesPlayed}");
    }
}
