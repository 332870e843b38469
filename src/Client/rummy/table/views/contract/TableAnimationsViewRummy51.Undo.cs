using System.Globalization;
using System.Numerics;
using cardGames.models;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.views;

// Taking back: single moves that the server has refused, and the whole turn on undo.
public partial class TableAnimationsViewRummy51
{
    private const float SecondsUntilUndoMarks = .5f;

    /// <summary>Until the answer comes the player can't touch his cards, so a lost one must not hold him up.</summary>
    private const float LongestUndo = 3;

    private Engine.Timer? markingForUndo;
    private Engine.Timer? waitingForUndo;

    /// <summary>Where the pieces lay on the table that an undo brings back into the hand. They fly from there.</summary>
    private List<(Card Card, Vector2 Place, float Width)> laidBefore = [];

    /// <summary>Raised when the player has pressed undo.</summary>
    public event Action? OnUndoStarting;

    public override void OnUndoClicked()
    {
        if (IsInMeldingAnimation() || table.State == RummyGameState.WaitingForAck)
            return;
        Host.Raise(OnUndoStarting);
        askedMove = AskedMove.Undo;
        undoButtonView.HideButton();
        ForgetAttempt();
        TableMelds.ClearUndoCards();
        Buttons.SetHuntButton(false);
        Buttons.SetGoingOutButton(false);
        Game.DisableSortButton();
        RummyGameServerManager.Instance.Send(RummyCommandsBuilder.Instance.BuildSimpleUndoCommand());
        waitingForUndo = Delay(LongestUndo, RefreshIfNotUndone, Clock.Real);
    }

    public override void EnableUndoBtn(bool show)
    {
        if (!show)
        {
            undoButtonView.HideButton();
            TableMelds.RemoveUndoMeldView();
            return;
        }
        EndMove(AskedMove.Undo);
        if (wayOut == WayOut.None)
            undoButtonView.ShowButton();
    }

    public override void UpdateUndoMeldViews(string ID, string cards)
    {
        if (wayOut == WayOut.None)
            TableMelds.UpdateUndoMeldViews(ID, CreateCardsFromString(cards));
    }

    /// <summary>Takes the melds that the server has not confirmed off the table.</summary>
    public void RevertMeld()
    {
        if (sentMelds.Count == 0)
            return;
        var pieces = sentMelds.SelectMany(meld => meld.Pieces).ToList();
        foreach (var meld in sentMelds.Where(meld => meld.Key != null))
            meld.Pieces.ForEach(piece => TableMelds.RemoveCardsFromMeld(piece, meld.Key));
        sentMelds.Clear();
        TakeBackIntoHand(pieces);
    }

    public override void RevertLayOff()
    {
        if (addedCardView is not { } piece)
            return;
        addedCardView = null;
        TableMelds.RemoveCardsFromMeld(piece);
        TakeBackIntoHand([piece]);
    }

    public override void RevertSwitch()
    {
        if (sentSwitch is not { } sent)
            return;
        sentSwitch = null;
        TableMelds.RemoveCardsFromMeld(sent.Piece, sent.Key);
        TableMelds.RevertSwitch(sent.Key, sent.JokerIndex, sent.Joker);
        sent.Joker.ShowMeldIndication(false);
        sent.Joker.ShowAddIndication(false);
        TakeBackIntoHand([sent.Piece]);
    }

    /// <summary>Lets what the opponent has taken back fly to his hand, before <see cref="RevertTableState"/> lays out the melds that are left.</summary>
    /// <param name="left">As for <see cref="RevertTableState"/>.</param>
    public void GiveBackToOpponent(Dictionary<string, (string Cards, string Undoable)> left)
    {
        foreach (var piece in LeavingPieces(left))
            MoveCardBackInHandReplacingJokerOpponent(piece);
    }

    public override void RevertTableState(Dictionary<string, (string Cards, string Undoable)> allMelds, string? handCards)
    {
        SetTapAndHoldOff();
        if (!IsArranging)
            StopActiveDragging(returnCardToPlace: true);
        // A refused card that is still flying must be in the hand when that is replaced, or it would come back as a second one.
        if (handCards != null && IsCardInTransit())
            currSequence?.Finish();
        laidBefore = [.. LeavingPieces(allMelds).Select(piece => (piece.CardModel!, piece.Node.CanvasPosition, piece.Node.CanvasBounds.Width))];
        ResetTable();
        var undoable = new List<(string Id, string Cards)>();
        var hasOlderMeld = false;
        foreach (var (index, (id, (cards, cardsOfThisTurn))) in allMelds.Index())
        {
            RebuildMeld(key: (index + 1).ToString(CultureInfo.InvariantCulture), id, CreateCardsFromString(cards));
            // The player may have laid off on the opponent's meld.
            if (cardsOfThisTurn != "")
                undoable.Add((id, cardsOfThisTurn));
            hasOlderMeld |= IsPlayersMeld(id) && cardsOfThisTurn.Length < cards.Length;
        }
        markingForUndo = Delay(SecondsUntilUndoMarks, () => MarkForUndo(undoable), Clock.Real);
        if (IsContractMet() && hasOlderMeld)
        {
            // The player has met the contract in an earlier turn. The discard with which the panel leaves may have been missed.
            contractIndicationPanel.ShowHide(false);
        }
        else
        {
            contractIndicationPanel.Init(tableContentsView);
            SetContractIndicationPanelValue("0", show: false);
        }
        if (handCards != null)
            RevertHand(CreateCardsFromString(handCards));
    }

    /// <summary>Fills the hand inside this call, because the server's own undo is followed by its discard in the same frame.</summary>
    public virtual void RevertHand(CardsList cards)
    {
        foreach (var piece in GetCardsView(HandView.KeepOnly(cards), HandView.GetHolder()))
        {
            if (TakePlaceOf(piece.CardModel!) is not { } laid)
                continue;
            piece.Node.Scale *= laid.Width / piece.Node.CanvasBounds.Width;
            piece.Node.CanvasPosition = laid.Place;
            piece.IsAloft = true;
        }
        HandView.UnlockHand();
        HandView.ArrangeHand();
        Game.ArrangeOptimalHand(arrangeDone: null);
        ContractHand.SetJokersCardCount();
    }

    /// <returns>Null if no such card has left the table, or if its place has been given away.</returns>
    protected (Vector2 Place, float Width)? TakePlaceOf(Card card)
    {
        var index = laidBefore.FindIndex(laid => laid.Card == card);
        if (index < 0)
            return null;
        var (_, place, width) = laidBefore[index];
        laidBefore.RemoveAt(index);
        return (place, width);
    }

    /// <summary>The pieces on the table that aren't among its melds any more.</summary>
    private IEnumerable<GamePieceView> LeavingPieces(Dictionary<string, (string Cards, string Undoable)> melds)
    {
        foreach (var meld in TableMelds.entireMeldView.GetAllMeldViews())
        {
            // A meld of the player whose answer was lost has no id.
            if (TableMelds.GetMeldIDByRummmy51Id(meld.MeldId) is not { } id)
                continue;
            var staying = CreateCardsFromString(melds.GetValueOrDefault(id).Cards ?? "");
            foreach (var piece in meld.CardViews.FindAll(piece => !staying.Remove(piece.CardModel!)))
                yield return piece;
        }
    }

    private void RefreshIfNotUndone()
    {
        if (isInUndoPhase && !Game.IsInReconnect)
            Game.ReconnectForRefresh(fullRefresh: false);
    }

    private bool IsPlayersMeld(string serverId) => table.LocalSeatOf(serverId[..1]) == GameController.CLIENT;

    private void RebuildMeld(string key, string id, CardsList cards)
    {
        var isPlayers = IsPlayersMeld(id);
        var meld = Meld.TryToCreateMeld(cards, RummyHandToolsContract.GetMeldType(cards)) ?? throw new FormatException($"The meld {id} is {cards}, which is no meld.");
        meld.ID = id;
        TableMelds.AddMeld(meld, key);
        var pieces = GetCardsView(cards, parent: null);
        TableMelds.entireMeldView.CreateMeld(pieces, key, meld.Type, isPlayers, fromUndo: true);
        if (isPlayers)
            SetMeldValue(pieces);
    }

    private void MarkForUndo(List<(string Id, string Cards)> melds)
    {
        if (Game.IsInReconnect || table.State != RummyGameState.PlayerTurnDiscard)
            return;
        foreach (var (id, cards) in melds)
        {
            EnableUndoBtn(true);
            UpdateUndoMeldViews(id, cards);
        }
    }

    private void TakeBackIntoHand(List<GamePieceView> pieces)
    {
        Gestures.ForgetWhatWaits();
        Selection.Hold(pieces);
        ReturnCardsBackToHand();
    }

    private void ForgetSentMoves()
    {
        sentMelds.Clear();
        addedCardView = lastCardDiscarded = null;
        sentSwitch = null;
        undoCardsAtDiscard = [];
        markingForUndo?.Cancel();
        waitingForUndo?.Cancel();
    }
}
