using System.Collections;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// From the winner's last card to the loser's cards. The result usually arrives while the last card is still being shown, and waits for it.
public partial class TableAnimationsViewRummy51
{
    private const float ButtonsFadeTime = .8f;
    private const float TableFadeTime = .5f;
    private const double PauseAtRoundEnd = .5;
    private const float PauseBeforeLoserHand = .2f;
    private const int CardCodeLength = 2;
    private const string NoEndLog = "NoEndGame";

    /// <summary>Seconds of real time that the server has to end a round after the player's last card.</summary>
    public float waitTimeForEndRound = 8;

    private LastCard lastCardShown;
    private Routine? showingLoserCards;
    private Engine.Timer? endRoundWatchdog;

    private enum LastCard
    {
        None,

        /// <summary>It has left its hand.</summary>
        UnderWay,

        /// <summary>Its animation has turned the table to its end-of-round look.</summary>
        Shown,
    }

    private static LoserCardView? Reveal => TableView.Instance?.LoserCardView;

    /// <param name="lastCard">The opponent's last card; null if the player has gone out. His card is discarded here if it is still in his hand.</param>
    public void PlayLastCardAnimation(string? lastCard, bool playHuntFromCenter)
    {
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.EndGame, internalStep: 2);
        HandView.LockHand();
        Buttons.btnHunt.Reacts = Buttons.btnGoingOut.Reacts = false;
        Buttons.btnGoingOut.Node.GetOrAdd<Group>().FadeTo(0, ButtonsFadeTime);
        FadeOutElementsForHunt(isFadeOut: true, ButtonsFadeTime);
        tapToWinSequence?.Cancel();
        TableMelds.RemoveUndoMeldView();
        lastCardShown = Reveal == null ? LastCard.None : LastCard.UnderWay;
        var knocker = GetGamePieceViews().FirstOrDefault();
        if (lastCard != null)
        {
            Reveal?.PlayLastCardForOpponent(canOppoHunt, lastCard.Length != CardCodeLength && knocker != null ? knocker.CardModel! : new(lastCard));
            return;
        }
        if (knocker != null)
            SendLastCard(knocker);
        endRoundWatchdog?.Cancel();
        endRoundWatchdog = Delay(waitTimeForEndRound, RefreshUnlessRoundHasEnded, Clock.Real);
        Reveal?.PlayLastCardForPlayer(canPlayerHunt, playHuntFromCenter, isLastCardExist: knocker != null, knocker);
        HandView.ClearHand(rememberLastHand: true);
    }

    /// <summary>Called at the end of the last card's animation: clears the table for the count.</summary>
    public override void AnimateTableToEndRoundPerspective()
    {
        lastCardShown = LastCard.Shown;
        TableMelds.entireMeldView.FadeOutTableElementsForEndRound();
        TableMelds.entireMeldView.FadeOutMeldArea(TableFadeTime);
        DeckView.FadeDeckGraphics(TableFadeTime, fadeOut: true);
        PileView.FadeCards();
        MeldManager.FoldClientCards();
        Reveal?.FadeOutLastCard();
    }

    /// <param name="hand">The opponent's cards. If the player has lost, those on screen are counted.</param>
    public override void EndRoundAnimation(bool isPlayerLost, CardsList hand, Action? OnAnimationComplete)
    {
        showingLoserCards?.Stop();
        showingLoserCards = Run(ShowLoserCards(isPlayerLost, hand, OnAnimationComplete));
    }

    public override void StopEndRoundAnimation()
    {
        ClearRunFlags();
        showingLoserCards?.Stop();
        endRoundWatchdog?.Cancel();
        lastCardShown = LastCard.None;
    }

    public override void HideLoserHandCards() => Reveal?.HideLoserCardView();

    /// <summary>The server has thrown the player's last card for him. It is announced when it has landed.</summary>
    private void AwaitLastCardOfServer()
    {
        lastCardShown = LastCard.UnderWay;
        Game.DelayMoveStep(TRANSLATION_TIME, () => PlayLastCardAnimation(lastCard: null, playHuntFromCenter: true));
    }

    private void RefreshUnlessRoundHasEnded()
    {
        if (table.State is RummyGameState.EndRound or RummyGameState.EndGame)
            return;
        const string problem = "No end round after a few seconds";
        Game.ReconnectForRefresh(fullRefresh: true);
        wayOut = WayOut.None;
        LoggerController.Instance.SendLogToCrashReporter(NoEndLog, problem, $"{problem} in gameID: {table.Game_id}");
        LoggerController.Instance.SendLogDataToServer(NoEndLog, $"No end round after {waitTimeForEndRound} seconds", LogLocal: true);
    }

    private IEnumerator ShowLoserCards(bool isPlayerLost, CardsList hand, Action? OnAnimationComplete)
    {
        while (lastCardShown == LastCard.UnderWay || goingOut is { IsRunning: true })
            yield return Wait.Step;

        // No last card has been shown if the discard was missed, or a tester has ended the round.
        if (lastCardShown == LastCard.None)
        {
            FadeOutElementsForHunt(isFadeOut: true, TableFadeTime);
            AnimateTableToEndRoundPerspective();
        }
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.EndGame, internalStep: 3);
        yield return Wait.Seconds(PauseAtRoundEnd);
        AnimTableToEndRound();
        ReleaseGameQueue();
        EnableUndoBtn(false);
        ResetTableBetweenRounds();
        yield return Wait.Seconds(PauseAtRoundEnd);
        if (Reveal is { } reveal)
            reveal.PlayLoserHand(isPlayerLost ? GetGamePieceViews() : GetCardsView(hand, opponentHolder), PauseBeforeLoserHand, isPlayerLost, OnAnimationComplete);
        else
            OnAnimationComplete?.Invoke();
    }
}
