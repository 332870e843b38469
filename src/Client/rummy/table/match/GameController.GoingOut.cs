using cardGames;
using cardGames.models;
using common;
using rummy.models;

namespace rummy.controllers;

// The end of a Contract or tile round. It arrives as one message, and the table's controller shows it: last card, loser's hand, bonus.
public sealed partial class GameController
{
    private const double SecondsUntilEmptyDeckClears = 3;
    private const double SecondsUntilPauseClears = .1;

    /// <summary>Lets the table count the loser's hand, and then shows the countdown or the end of the match. A deal or a snapshot in between drops both.</summary>
    /// <param name="showEnd">Null unless this was the last round.</param>
    public void ShowLoserHand(bool isPlayerLost, CardsList opponentHand, Action? showEnd)
    {
        roundEnd = new();
        var whenShown = InThisRoundEnd(showEnd ?? (() => Screen?.TableContentsView.ShowCountdownPanel()));
        if (AnimationView is { } view)
            view.EndRoundAnimation(isPlayerLost, opponentHand, whenShown);
        else
            whenShown();
    }

    /// <param name="results">In the order of the server's seats.</param>
    public void Rummy51EndRound(PlayerRoundResults[] results, bool endGame, EndGameExtraData? endRoundExtraData)
    {
        LogResults(results);
        if (Screen is not { } screen)
            return;
        screen.AddDelayBetweenAnimationEvents(MeldManager.m_DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR);
        AddSteps(() =>
        {
            // The last round's data already hold the match's contest points. If the panel started from them, it would have no gain to show.
            if (endGame)
                ChatController.Instance?.DisableChat();
            else
                UpdateContestPanel(endRoundExtraData);
            screen.AnimationEventDone(nameof(Rummy51EndRound));
        });
    }

    /// <summary>Ends the match at once, and returns the action that shows its end.</summary>
    /// <param name="winner_position">A local seat.</param>
    public Action Rummy51EndGame(EndGameExtraData endGameExtraData, int winner_position, (int, int) scores)
    {
        PopupManager.Instance.RemoveAllPopups();
        Settle(endGameExtraData, scores);
        Table.KavrelsTotalLoss = endGameExtraData.KavrelsTotalLoss;
        SetEndReconnection();
        DecideOnRematch();
        return EndScreenFor(winner_position == CLIENT ? EndAs.Win : EndAs.Lose, endGameExtraData);
    }

    /// <summary>Clears a table whose deck has run out, unless the next deal or a snapshot comes first.</summary>
    public void ClearRummy51Meld()
    {
        HandView?.LockHand();
        DelayMoveStep(SecondsUntilEmptyDeckClears, () =>
        {
            AnimationView?.ResetTable();
            AnimationView?.PileView.ClearDiscardPile();
            HandView?.ClearHand(rememberLastHand: true);
        });
    }

    private void TellRevealOfReconnect()
    {
        if (Screen?.LoserCardView is not { } reveal)
            return;
        reveal.OnReconnection(isNewRound: GameState < GameState.BetweenRounds, isEndGame: GameState == GameState.GameOver);
        if (GameState == GameState.BetweenRounds)
            DelayMoveStep(SecondsUntilPauseClears, () => AnimationView?.ResetTableBetweenRounds());
    }
}
