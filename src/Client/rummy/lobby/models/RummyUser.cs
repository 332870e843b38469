/*
 * Adds a diamonds balance and counts of matches played per game to the shared user. Changes of the
 * balance go through SetDiamonds, which tells listeners; the counts live in one GamesPlayed object
 * that is handed out itself, so an increase made on it shows here at once.
 */
using cardGames.models;
using rummy.controllers;

namespace rummy.models;

public class RummyUser : User
{
    private int m_diamonds_balance;
    private GamesPlayed gamesPlayed = new(0, 0, 0);

    public event Action? OnDiamondsBalanceChange;

    public int GetDiamonds() => m_diamonds_balance;

    public void SetDiamonds(int diamonds)
    {
        m_diamonds_balance = diamonds;
        TellChange(OnDiamondsBalanceChange, "diamonds", diamonds);
    }

    public void Add_Diamonds(int amount) => SetDiamonds(m_diamonds_balance + amount);

    public GamesPlayed GetGamesPlayed() => gamesPlayed;

    public void SetGamesPlayed(GamesPlayed games) => gamesPlayed = games;

    public int GetTotalGamesPlayed() => gamesPlayed.GinGamesPlayed + gamesPlayed.ContractGamesPlayed + gamesPlayed.TessoraGamesPlayed;

    /// <summary>
    /// An app of neither Tessora nor Contract counts as Gin. With 3 Gin, 5 Contract and 2 Tessora
    /// games, the Tessora app gives 2 here and 8 for the other games.
    /// </summary>
    public int GetGamesPlayedInThisApp() => GameController.GetGameByApp() switch
    {
        GameType.Tessora => gamesPlayed.TessoraGamesPlayed,
        GameType.Contract => gamesPlayed.ContractGamesPlayed,
        _ => gamesPlayed.GinGamesPlayed,
    };

    public int GetOtherGameGamesPlayed() => GetTotalGamesPlayed() - GetGamesPlayedInThisApp();

    public override bool IsNeverPlayedInThisApp() => GetGamesPlayedInThisApp() == 0;

    public override bool IsNeverPlayedInAnyApp() => GetTotalGamesPlayed() == 0;
}
