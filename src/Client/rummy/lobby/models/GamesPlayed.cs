using common;

namespace rummy.models;

public class GamesPlayed(int ginGames, int contractGames, int tessoraGamesPlayed)
{
    public int GinGamesPlayed { get; private set; } = ginGames;

    public int ContractGamesPlayed { get; private set; } = contractGames;

    public int TessoraGamesPlayed { get; private set; } = tessoraGamesPlayed;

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
