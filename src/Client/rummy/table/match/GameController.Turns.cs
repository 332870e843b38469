using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The start of a round, and the moves that the server reports: each changes the table model and starts its animation.
public sealed partial class GameController
{
    private readonly List<(Engine.Timer Timer, Action Run)> moveSteps = [];

    /// <summary>The real time at which the round's cards came, or a snapshot since.</summary>
    public double DealtAt { get; set; }

    /// <summary>The number of cards in the opponent's Contract or tile hand, as last reported.</summary>
    public int oppCardsInHand { get; private set; }

    /// <summary>Null while no table is on screen.</summary>
    private static BaseTableAnimationView? AnimationView => RummyGTFactory.Instance?.GetAnimationView();

    /// <summary>Called when a new deal is in the model.</summary>
    public void StartNewRound(bool firstRound)
    {
        LoggerController.Write("StartNewRound");
        DropMoveSteps();
        CancelRoundEnd();
        if (firstRound)
            ForgetEnd();
        sentMoves.Clear();
        RummyStateController.Instance.ResetLastSeenTopDeckCard();
        GameEnded = false;
        oppCardsInHand = Rules.HandSize;
        currentTable = Store.GetTable();
        Table.FirstFacedUpCardInRound = Table.DiscardPile.FirstOrDefault();
        GameState = GameState.Deal;
        Table.RaiseDiscardPileChanged();
        TableBannerView.Instance?.EnableBanners();
        ruleController?.RegistrateRule([FTUERule.TRAGET_PT, GetClientPlayer().Score, Table.RummyMatch!.Target]);
    }

    /// <summary>Called when the deal has been shown: gives the first turn, and releases the queue that the deal has held.</summary>
    public void HandlePassOwnershipAndStartGame()
    {
        RememberExperience();
        if (Table.State is RummyGameState.Initial or RummyGameState.Deal)
            Table.State = Table.CurrentPlayer == CLIENT ? Rules.PlayerInitState : Rules.OppoInitState;
        ReleaseGameQueue();
    }

    public void TurnPassed()
    {
        LoggerController.Write("TurnPassed");
        Host.Raise(OnTurnPassed, GetPlayerTurnNumber());
    }

    public int GetPlayerTurnNumber() => Table.GetPlayerTurnNumber();

    /// <summary>Counts from the creation of the game on, before its table is the one in play.</summary>
    public void PlayerStatusCommandReceived(int player_index, PlayerState player_status) => Store.GetTable()?.GetPlayer(player_index)?.UpdateState(player_status);

    public void UpdateOppoHandCardsCount(int cardsCount)
    {
        oppCardsInHand = cardsCount;
        AnimationView?.UpdateOppoCurrentCardsInfo(cardsCount);
        Host.Raise(oppoNumCardChanged, cardsCount);
    }

    public void OnClientPassTurn() => LoggerController.Write("you passed the turn");

    public void OnOpponentPassTurn() => LoggerController.Write("opponent passed the turn");

    public void OnClientCardDrawnFromDeck(Card drawnCard, int remainingCardsInDeck)
    {
        RemoveTopCards(remainingCardsInDeck);
        GetClientPlayer().AddCardToHand(drawnCard, fromDeck: true);
    }

    /// <summary>Called when the server has confirmed the player's draw.</summary>
    public void RemoveTopCards(int remainingCardsInDeck)
    {
        // The card was saved so that a reconnect can complete the draw. If it stayed, a later reconnect could draw against the player's will.
        RummyStateController.Instance.ResetLastSeenTopDeckCard();
        Table.RemoveTopCardFromDeck(remainingCardsInDeck);
    }

    public void OnOpponentCardDrawnFromDeck(int opPosition, int remainingCardsInDeck, bool autoPlay)
    {
        ResetHunt();
        Table.RemoveTopCardFromDeck(remainingCardsInDeck);
        AnimationView?.OpponentDrawCard();
    }

    public void OnClientPickedUpDiscardedCardFromPile(Card pickedUpCard)
    {
        Table.RemoveTopCardFromPile();
        GetClientPlayer().AddCardToHand(pickedUpCard, fromDeck: false);
    }

    public void OnOpponentPickedUpDiscardedCardFromPile(int opPosition)
    {
        ResetHunt();
        // The animation takes its card from the model's pile, so it starts first.
        AnimationView?.OpponentPicksUpCard();
        Table.RemoveTopCardFromPile();
    }

    /// <summary>The card has often left the hand already, when the hand view stored its order.</summary>
    public void OnCardDiscardedByClient(Card discardedCard)
    {
        GetClientPlayer().DeleteCard(discardedCard);
        Table.DiscardPile.Add(discardedCard);
    }

    /// <param name="oppoCards">The cards that the opponent has left. His last discard, with 0, is not animated.</param>
    public void OnCardDiscardedByOpponent(int oppoCards, Card discardedCard)
    {
        Table.DiscardPile.Add(discardedCard);
        if (oppoCards != 0)
            AnimationView?.OpponentThrowCard(discardedCard, releaseQueue: true);
    }

    /// <summary>Runs a later part of a move after seconds of real time, unless a refresh, a new deal or another table comes first.</summary>
    public void DelayMoveStep(double seconds, Action step)
    {
        var table = Table;
        var gameId = table.Game_id;
        moveSteps.RemoveAll(delayed => !delayed.Timer.IsPending);
        moveSteps.Add((Delay(seconds, Run, Clock.Real), Run));

        void Run()
        {
            if (Store.GetTable() == table && table.Game_id == gameId)
                step();
        }
    }

    /// <summary>Runs the delayed steps now, for a table whose next move doesn't wait for them.</summary>
    public void FinishMoveSteps()
    {
        while (moveSteps.Find(delayed => delayed.Timer.IsPending) is ({ } timer, var run))
        {
            timer.Cancel();
            run();
        }
    }

    private void DropMoveSteps()
    {
        if (moveSteps.Exists(delayed => delayed.Timer.IsPending))
            AnimationView?.ForceOpponentAnimationFlag(false);
        moveSteps.ForEach(delayed => delayed.Timer.Cancel());
        moveSteps.Clear();
    }

    private void ResetHunt()
    {
        if (currentGameType != GameType.Gin)
            AnimationView?.ResetHuntParameters();
    }
}
