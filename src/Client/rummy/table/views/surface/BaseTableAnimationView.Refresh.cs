using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// Clearing the table, and rebuilding it from the model after a reconnect.
public abstract partial class BaseTableAnimationView
{
    /// <summary>Stops everything that moves and removes all pieces, before the table is rebuilt or left.</summary>
    public virtual void HideAndDestroyToRefresh(bool hideAndDestroyEverything)
    {
        TableBannerView.Instance?.Node.Active = false;
        ResetTableAnimator();
        HandView.LockHand();
        StopShuffleViewAnimations();
        IsInKnockAnimation = false;
        ForgetPresses();
        CancelAllDragging();
        StopAllTweens();
        TableView.Instance?.ResetCards(withAnimation: false);
        ShowDeck(false);
        DeckView.StopShakeAnimation();
        PileView.TurnOffShinyCard();
        Contents?.SetSortButton(false);
        Contents?.TurnOffDynamicObjects(hideAndDestroyEverything);
        ChatController.Instance?.CloseAndHideChat();
        TableView.Instance?.HeaderView.CloseMenuIfOpen();
        CleanLowFpsVisualBugs();
        if (CurrentTable?.State == RummyGameState.EndRound)
            Game.RoundEndedByHittingTheWallOrOnDisconnection = true;
        if (CurrentTable?.State == RummyGameState.EndGame)
            OverlayEndRound.Instance?.HideAndContinue();
        else
            OverlayEndRound.Instance?.Abandon();
    }

    /// <summary>Puts hand and pile back on the cleared table.</summary>
    /// <param name="callback">The table screen runs it; it is here for tables that rebuild themselves later.</param>
    public virtual void HandleReconnect(CardsList cards, CardsList discardPile, Action? callback)
    {
        Rebind();
        ShuffleView?.Node.Active = true;
        if (Game.IsFullReconnect)
            HandView.OverrideCurrentHand(null);
        if (cards.Count < Game.GinRules?.HandSize)
        {
            LoggerController.Error("reconnect was interrupted, trying to reconnect again");
            Game.ReconnectForRefresh(fullRefresh: false);
            return;
        }
        HandView.GiveCardsToClient(cards);
        OpenHand();
        SetDiscardPile(discardPile);
        DeckView.Refresh();
        PileView.Refresh();
        OppoHandCardsInfo.Instance?.ShowGinHand(HasOpponentDrawn(cards, discardPile));
        OppoHandCardsInfo.ShowIfWanted();
        if (table.State != RummyGameState.PlayerPass)
            HidePassTutorial();
        else if (passTutorial.IsAlive())
            passTutorial.AnimateMaskIn();
    }

    public void BetweenRoundsReconnect() => Rebind();

    public virtual void HandleEndRoundReconnect()
    {
        HandView.UnlockHand();
        CancelAllDragging();
        ResetCardInTransit();
        PileView.Refresh();
        DeckView.Refresh();
    }

    /// <summary>A Gin snapshot doesn't say it, but what lies nowhere else is in the opponent's hand.</summary>
    private bool HasOpponentDrawn(CardsList hand, CardsList discardPile)
    {
        if (table.State != RummyGameState.OppoTurnDiscard || Game.GinRules is not { } rules)
            return false;
        var dealt = 2 * rules.HandSize + 1 + rules.InitialDeckSize;
        return dealt - table.CardsRemainingInDeck - discardPile.Count - hand.Count > rules.HandSize;
    }

    private void Rebind()
    {
        StartListeningToTableEvents();
        Follow(table.GetPlayer(GameController.CLIENT));
        CancelAllDragging();
        HandView.NormalSortingOrder();
        ChatController.Instance?.EnableChatControls();
    }
}
