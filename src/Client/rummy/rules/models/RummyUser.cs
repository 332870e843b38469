/*
 * Adds to a user the counts of games played, all zero until SetGamesPlayed replaces them.
 */
using cardGames.models;

namespace rummy.models;

public class RummyUser : User
{
    private GamesPlayed gamesPlayed = new(0, 0, 0);

    public GamesPlayed GetGamesPlayed() => gamesPlayed;

    public void SetGamesPlayed(GamesPlayed games) => gamesPlayed = games;
}
