/*
 * Counts the games played of each type, from given starting numbers; only IncreaseGamePlayed
 * changes them afterwards, by one at a time.
 */
using Engine;

namespace rummy.models;

public class GamesPlayed(int ginGames, int contractGames, int tessoraGamesPlayed, Log? log = null)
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
        // A type without a case, such as None, changes no count but is still logged.
        log?.Info($"Increase game played to Gin:{GinGamesPlayed}, Contract:{ContractGamesPlayed}, Tessora:{TessoraGamesPlayed}");
    }
}
