/*
 * Supplies the Gin part of what RoundEndCommand handles. A regular end takes the scores and starts
 * the countdown to the next deal in either case, then splits: a round's end passes on the round
 * result alone, a game's end also the winner and the final scores. The table's state is set before
 * the controller is called.
 */
using cardGames.models;
using common.comm;
using rummy.models;

namespace rummy.comm;

/// <summary>The end of a Gin round or game.</summary>
public sealed class EndRoundCommand : RoundEndCommand
{
    /// <summary>The countdown ends this long before the server deals.</summary>
    private const int CountdownLead = 3;

    /// <summary>
    /// Adds the regular end to the types that the base class lets through.
    /// </summary>
    protected override bool PassesReconnect(EndRoundType type) => type == EndRoundType.Regular || base.PassesReconnect(type);

    protected override void HandleRegularEndRound(RummyTable table, MMessage message)
    {
        var results = TakeScores(table, message.GetComp(At.Results));
        table.DelayBetweenRounds = message.GetInt(At.Delay);
        // A delay of 10 gives a countdown of 7, and one of 2 gives 0 instead of a negative number.
        StartCountdown(Math.Max(0, table.DelayBetweenRounds - CountdownLead), startShown: false);
        var round = new GinRoundResult(results, message.GetBool(At.IsGinOrHunt), message.GetBool(At.IsUndercut), ReadRoundData(table, message));
        if (!message.GetBool(At.EndsGame))
        {
            table.State = RummyGameState.EndRound;
            Controller.EndRound(round);
            return;
        }
        table.State = RummyGameState.EndGame;
        Store.ClearCachedUsersStats();
        // The message names the winner by seat letter, which has to be turned into a local seat
        // first.
        var winner = table.LocalSeatOf(message.GetString(At.Winner));
        Controller.EndGame(round, ParseEndData(message.GetString(At.GameData)), winner, GetScores(table, message.GetComp(At.Scores)));
    }

    protected override void ShowEmptyDeck(EndGameExtraData? roundData) => Controller.HandleHitTheWall(roundData, "You hit the wall!\nA new round will start shortly");
}
