using cardGames.models;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>The end of a Contract or tile round or game.</summary>
public sealed class Rummy51EndRoundCommand : RoundEndCommand
{
    protected override void HandleRegularEndRound(RummyTable table, MMessage message)
    {
        var entries = message.GetComp(At.Results);
        var results = TakeScores(table, entries);
        var opponentHand = new CardsList(entries.GetString(results.Length));
        table.IsWonByHunt = message.GetBool(At.IsGinOrHunt);
        table.DelayBetweenRounds = message.GetInt(At.Delay);
        StartCountdown(table.DelayBetweenRounds, startShown: false);
        var roundData = ReadRoundData(table, message);
        var endMatch = message.GetBool(At.EndsGame) ? ReadGameOver(table, message) : null;
        table.State = RummyGameState.EndRound;

        // After the snapshot of a match that is over there is no hand left to count.
        if (endMatch != null && Controller.GameState == GameState.GameOver)
            endMatch();
        else
            Controller.ShowLoserHand(isPlayerLost: PointsOf(GameController.CLIENT) < PointsOf(GameController.OPPONENT), opponentHand, endMatch);
        Controller.Rummy51EndRound(results, endGame: endMatch != null, roundData);

        int PointsOf(int localSeat) => results[table.LocalToServerPos(localSeat)].RoundPoints;
    }

    protected override void ShowEmptyDeck(EndGameExtraData? roundData)
    {
        Controller.HandleHitTheWall(roundData, "No more moves\nDeck will be shuffled again");
        Controller.ClearRummy51Meld();
    }

    /// <summary>Returns the action that ends the match. The message is read now, so that a damaged one fails while a refresh can still mend it.</summary>
    private static Action ReadGameOver(RummyTable table, MMessage message)
    {
        var endData = ParseEndData(message.GetString(At.GameData));
        var winner = table.LocalSeatOf(message.GetString(At.Winner));
        var scores = GetScores(table, message.GetComp(At.Scores));
        return () =>
        {
            table.State = RummyGameState.EndGame;
            Store.ClearCachedUsersStats();
            Controller.Rummy51EndGame(endData, winner, scores);
        };
    }
}
