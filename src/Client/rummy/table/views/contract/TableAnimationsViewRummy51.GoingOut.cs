using System.Collections;
using System.Numerics;
using cardGames.models;
using common;
using Engine;
using platform;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// The two buttons that end a round. Both send all melds at once, and show them afterwards: going out one by one, and a hunt as a whole hand.
// So nobody loses in his last seconds: if the time runs out meanwhile, the server throws the one card that is left, and that wins.
public partial class TableAnimationsViewRummy51
{
    private const double PauseBeforeGoingOut = .3;
    private const double TimeBetweenMelds = .75;
    private const float LastCardMoveTime = .2f;
    private const double PauseAfterLastCardMove = .5;
    private const float HuntMeldScale = .7f;
    private const float HuntMeldSpacing = 40;
    private const float HuntCardSpacing = -80;
    private const int HuntMeldOrder = 101;

    /// <summary>The going out or the hunt, up to its last card.</summary>
    private Routine? goingOut;

    /// <summary>Pointer input is ignored from the press of the button to the end of the round.</summary>
    private WayOut wayOut;

    private enum WayOut
    {
        None,

        /// <summary>The player's remaining melds are being laid down one by one.</summary>
        MeldByMeld,

        /// <summary>The player's whole hand is being laid down in one turn.</summary>
        Hunt,
    }

    public bool isHuntWorking => wayOut == WayOut.Hunt;

    public bool isGoingOutWorking => wayOut == WayOut.MeldByMeld;

    /// <summary>The player held a full hand after the last draw.</summary>
    public bool canPlayerHunt { get; private set; }

    /// <inheritdoc cref="canPlayerHunt"/>
    public bool canOppoHunt { get; private set; }

    /// <summary>The player ends the round at the table on screen, by either button.</summary>
    public static bool IsGoingOut => Instance is { wayOut: not WayOut.None };

    /// <summary>Sets the flags, and never clears one.</summary>
    public void SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand)
    {
        canPlayerHunt |= isPlayerHaveFullHand;
        canOppoHunt |= isOppoHaveFullHand;
    }

    public override void ResetHuntParameters() => canPlayerHunt = canOppoHunt = false;

    /// <summary>Works the flags out for a table that has been rebuilt, where the draws that set and clear them may have been missed.</summary>
    /// <param name="melds">As for <see cref="RevertTableState"/>.</param>
    /// <param name="cardsAfterDraw">
    /// How many cards the player on turn held after his draw. Null if the server doesn't say it: then the player's own melds of this turn are counted,
    /// but not what he has laid off.
    /// </param>
    public void RestoreHuntParameters(Dictionary<string, (string Cards, string Undoable)> melds, int opponentCards, int? cardsAfterDraw = null)
    {
        var isOwnTurn = table.CurrentPlayer == GameController.CLIENT;
        var laidInThisTurn = melds.Where(meld => IsPlayersMeld(meld.Key)).Sum(meld => CreateCardsFromString(meld.Value.Undoable).Count);
        var ownCards = isOwnTurn && cardsAfterDraw is { } own ? own : GetGamePieceViews().Count + laidInThisTurn;
        canPlayerHunt = ownCards > HandView.BaseHandSize;
        canOppoHunt = (isOwnTurn ? opponentCards : cardsAfterDraw ?? opponentCards) > HandView.BaseHandSize;
    }

    /// <summary>
    /// Called after every look at the hand's melds: offers the hunt or the going out, or takes the offer back. The offer stays while the last card is
    /// carried to the pile, since that is the way out too.
    /// </summary>
    public void CheckShowHuntGoingOut(int currentCardsInHand, int unMeldedCards)
    {
        if (IsDraggingInHand || currentCardsInHand == 0)
            return;
        var offersHunt = IsShowHunt(currentCardsInHand, unMeldedCards);
        if (offersHunt)
            deckIndicationsView.StopBlinking();
        Buttons.SetHuntButton(offersHunt);
        if (!offersHunt)
            Buttons.SetGoingOutButton(IsShowGoingOut(unMeldedCards));
    }

    public bool IsShowHunt(int currentCardsInHand, int unMeldedCards) =>
        currentCardsInHand > HandView.BaseHandSize ? IsUnMeldedCardsCorrect(unMeldedCards) : canPlayerHunt && IsShowGoingOut(unMeldedCards);

    public bool IsShowGoingOut(int unMeldedCards) => unMeldedCards == 1 && table.State == RummyGameState.PlayerTurnDiscard && !isDragging && draggedCard == null;

    /// <summary>Starts the going out, or the hunt if the hand is still full.</summary>
    public void Hunt()
    {
        if (wayOut != WayOut.None || isQuitting || isInUndoPhase || Game.IsInReconnect)
            return;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.EndGame, internalStep: 1);
        // A chosen piece parts its meld.
        Selection.DeselectAllCards();
        HandView.DetectMelds();
        var melds = HandView.GetMeldsInHand();
        ReorderMelds(melds);
        LogGoingOut(HandView.GetCardsInHand(updateModel: false, emptyAsNull: true), melds);
        if (GetGamePieceViews().Except(melds.SelectMany(meld => meld)).ToList() is not [var lastCard] || !melds.TrueForAll(Rummy51SelectedCardController.IsCardsAreAMeld))
        {
            LoggerController.Error($"The player can't go out: his hand must be melds and one card, but it is {HandView.GetCardsInHand()}.");
            ResumeTurn();
            return;
        }
        Buttons.SetAnimatorEnabled(false);
        undoButtonView.DisableButton();
        ContractHand.SetRayCasting(false);
        GetGamePieceViews().ForEach(piece => piece.DisableInteraction());
        wayOut = IsPlayGoingOut() ? WayOut.MeldByMeld : WayOut.Hunt;
        melds.ForEach(SendUnseen);
        goingOut = Run(ShowGoingOut(melds, lastCard));
        Game.RaiseKnockPressed();
    }

    /// <summary>Gives the player hand and buttons back, after a going out that can't begin or a snapshot.</summary>
    public virtual void ResumeTurn()
    {
        wayOut = WayOut.None;
        isQuitting = false;
        ContractHand.SetRayCasting(true);
        GetGamePieceViews().ForEach(piece => piece.EnableRaycasting(true));
        OpenHand();
        undoButtonView.EnableButton();
        ShowControls();
        if (TableMelds.IsHasUndoCards())
            EnableUndoBtn(true);
        tableContentsView.ResetSortButton();
    }

    protected virtual bool IsPlayGoingOut() => HandView.GetCardsInHand().Count <= HandView.BaseHandSize;

    /// <summary>Exactly one piece must be left: with all of them in melds there would be none to discard.</summary>
    protected virtual bool IsUnMeldedCardsCorrect(int unMeldedCards) => unMeldedCards == 1;

    /// <returns>The seconds that it takes.</returns>
    protected virtual float PlayHuntMeldsAnimation(List<string> meldIds, List<Meld> melds, Dictionary<string, GamePieceView> pieces) =>
        MeldManager.BuildMelds([.. meldIds], melds, player_meld: true, new Vector2(HuntMeldScale), HuntMeldSpacing, HuntCardSpacing, HuntMeldOrder, pieces);

    protected virtual void SetupLastCard(GamePieceView lastCard, float tweenTime)
    {
        lastCard.Node.MoveTo(index: -1);
        HandView.MoveCardToPosition(lastCard, HandView.NumOfCardsInHand - 1, onMoveDone: null, tweenTime);
    }

    /// <summary>Only tiles go out in another order than that of the hand.</summary>
    protected virtual void ReorderMelds(List<List<GamePieceView>> allMelds) { }

    private static void LogGoingOut(CardsList cards, List<List<GamePieceView>> melds)
    {
        var hand = string.Concat(cards.Select((Card? card) => card == null ? "null," : $"{card}-{card.PartOfMeld},"));
        var text = $"Cards In Hand:{hand}\nMeld List:{string.Concat(melds.Select(meld => Rummy51SelectedCardController.GetCardViewListString(meld) + " "))}\n";
        Platform.Current.CrashReporter.Log(text);
        LoggerController.Write(text);
    }

    /// <summary>Sends a meld that still lies in the hand.</summary>
    private void SendUnseen(List<GamePieceView> meld)
    {
        sentMelds.Add(new(Key: null, meld));
        RummyGameServerManager.Instance.Send(RummyCommandsBuilder.Instance.BuildSimpleMeldCommand(Rummy51SelectedCardController.GetCardViewListString(meld)));
    }

    /// <summary>A snapshot or a new deal stops it.</summary>
    private IEnumerator ShowGoingOut(List<List<GamePieceView>> melds, GamePieceView lastCard)
    {
        yield return Wait.Seconds(PauseBeforeGoingOut);
        tableContentsView.ResetIndicators();
        if (isHuntWorking)
        {
            contractIndicationPanel.ShowHide(false);
            SetupLastCard(lastCard, LastCardMoveTime);
            yield return Wait.Seconds(PauseAfterLastCardMove);
            HandView.LockHand();
            SendLastCard(lastCard);
            HandView.HideAllMeldIndications();
            yield return Wait.Seconds(ShowHunt(melds));
        }
        else
        {
            foreach (var meld in melds)
            {
                LayOnTable(meld);
                OnMeldAddedOnTable(true);
                yield return Wait.Seconds(TimeBetweenMelds);
            }
        }
        PlayLastCardAnimation(lastCard: null, playHuntFromCenter: !isHuntWorking);
    }

    /// <returns>The seconds that it takes.</returns>
    private float ShowHunt(List<List<GamePieceView>> pieces)
    {
        var melds = pieces.ConvertAll(meld => Rummy51MeldManager.GetMeldFromCardList(meld)!);
        return PlayHuntMeldsAnimation([.. pieces.Select(meld => meld[0].CardModel!.PartOfMeld!)], melds, PiecesByCardId(melds, pieces));
    }

    /// <summary>Twins may share one card object, and so its id. Each place in a meld therefore gets a card of its own.</summary>
    private static Dictionary<string, GamePieceView> PiecesByCardId(List<Meld> melds, List<List<GamePieceView>> pieces)
    {
        var byId = new Dictionary<string, GamePieceView>();
        foreach (var (meld, held) in melds.Zip(pieces))
        {
            for (var i = 0; i < meld.Count; i++)
            {
                meld[i] = new(meld[i]);
                byId[meld[i].GetID()] = held[i];
            }
        }
        return byId;
    }

    /// <summary>Does nothing if the card has been thrown already, by the player or by the server for him.</summary>
    private void SendLastCard(GamePieceView piece)
    {
        if (table.State != RummyGameState.PlayerTurnDiscard)
            return;
        Game.WaitForCommand();
        Game.SendDiscardCard(piece.CardModel!);
    }
}
