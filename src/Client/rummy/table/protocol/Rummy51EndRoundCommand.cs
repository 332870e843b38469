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
        var showEnd = message.GetBool(At.EndsGame) ? EndGame(table, message) : null;
        table.State = RummyGameState.EndRound;

        // After the snapshot of a match that is over there is no hand left to count.
        if (showEnd != null && Controller.GameState == GameState.GameOver)
            showEnd();
        else
            Controller.ShowLoserHand(isPlayerLost: PointsOf(GameController.CLIENT) < PointsOf(GameController.OPPONENT), opponentHand, showEnd);
        Controller.Rummy51EndRound(results, endGame: showEnd != null, roundData);

        int PointsOf(int localSeat) => results[table.LocalToServerPos(localSeat)].RoundPoints;
    }

    protected override void ShowEmptyDeck(EndGameExtraData? roundData)
    {
        Controller.HandleHitTheWall(roundData, "No more moves\nDeck will be shuffled again");
        Controller.ClearRummy51Meld();
    }

    /// <inheritdoc cref="GameController.Rummy51EndGame"/>
    private static Action EndGame(RummyTable table, MMessage message)
    {
        var winner = table.LocalSeatOf(message.GetString(At.Winner));
        var showEnd = Controller.Rummy51EndGame(ParseEndData(message.GetString(At.GameData)), winner, GetScores(table, message.GetComp(At.Scores)));
        Store.ClearCachedUsersStats();
        return showEnd;
    }
}
