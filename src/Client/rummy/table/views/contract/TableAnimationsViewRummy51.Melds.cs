using System.Numerics;
using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.views;

// Melds, lay-offs and joker switches. The pieces stay selected from the attempt until the server's answer.
public partial class TableAnimationsViewRummy51
{
    private const float JokerFlightTime = .5f;

    /// <summary>The melds whose answer is still to come, the oldest first. There are several only while the player goes out.</summary>
    private readonly List<SentMeld> sentMelds = [];

    /// <summary>The piece whose lay-off has not been answered, or has been refused and is not back yet.</summary>
    private GamePieceView? addedCardView;

    private SentSwitch? sentSwitch;

    /// <param name="Key">Null if the pieces aren't on the table: they are no meld, or the player is going out and they still wait for their turn.</param>
    private sealed record SentMeld(string? Key, List<GamePieceView> Pieces);

    private sealed record SentSwitch(string Key, int JokerIndex, GamePieceView Joker, GamePieceView Piece);

    public bool IsLayOffUnanswered => addedCardView.IsAlive();

    /// <returns>The points of the pieces as the kind of meld that they could be; null for fewer than three, or jokers alone.</returns>
    public static int? ScoreOf(List<GamePieceView> pieces)
    {
        var cards = Rummy51MeldManager.GetCardListFromCardViews(pieces);
        return cards.Count >= Meld.MIN_MATCHED_SIZE && RummyHandToolsContract.GetMeldType(cards) is { } type
            ? RummyHandToolsContract.FindMeldScore(cards, type)
            : null;
    }

    public bool IsContractMet() => tableContentsView.PlayerContractValue >= Game.RummyRules?.contractValue;

    /// <summary>True if the hand holds nothing else. The piece itself may have been dragged out of it.</summary>
    public bool IsLastCard(GamePieceView piece) => HandView.GetHolder().Children.All(child => child == piece.Node);

    /// <summary>Lays the selection down.</summary>
    /// <returns>True if a move was sent.</returns>
    public bool AddCardsOnTable(DropTarget target)
    {
        if (Selected.Count == 0)
            return false;
        askedMove = AskedMove.Meld;
        if (Selected.Count >= Meld.MIN_MATCHED_SIZE)
            return AddMeldOnTable();
        if (Selected is not [var piece])
        {
            ShowPartOfMeldError();
            ReturnCardsBackToHand();
            return false;
        }
        if (IsDraggedPieceInvalid(piece))
            return false;
        return TryToAddOverHighlight(target, piece) || HandleTap(piece, target.Meld);
    }

    /// <returns>False if no piece would be left for the discard.</returns>
    public bool AddMeldOnTable()
    {
        if (HandView.Pieces.Except(Selected).Any())
            return AddNewMeldOnTable();
        Hint(ErrorsConsts.DiscardToWin);
        ReturnCardsBackToHand();
        return false;
    }

    /// <summary>Puts the selection on the table and sends it, also if it is no meld: the server says so.</summary>
    public bool AddNewMeldOnTable()
    {
        Selection.OrganizeMeld();
        sentMelds.Add(new(TableMelds.AddMeldOnTable(Selected, isPlayer: true), [.. Selected]));
        Send(RummyCommandsBuilder.Instance.BuildSimpleMeldCommand(Rummy51SelectedCardController.GetCardViewListString(Selected)));
        return true;
    }

    /// <summary>The end of an attempt for which no slot was found. A meld that is tapped takes the piece wherever it fits.</summary>
    /// <param name="meld">See <see cref="DropTarget.Meld"/>.</param>
    /// <returns>False if the piece came back.</returns>
    public bool HandleTap(GamePieceView piece, ContractMeldView? meld)
    {
        if (IsLastCard(piece))
            Hint(ErrorsConsts.DiscardToWin);
        else if (meld != null && TableMelds.AddCardOnMeld(meld.MeldId, piece))
            return true;
        else if (meld != null)
            TableMelds.ShowAddToMeldErrors(piece, meld.MeldId);
        else
            ShowPartOfMeldError();
        ReturnCardsBackToHand();
        return false;
    }

    /// <summary>Called by the meld manager: sends the player's lay-off.</summary>
    public void AddCard(string meldId, bool isLeft, GamePieceView cardView)
    {
        addedCardView = cardView;
        Send(RummyCommandsBuilder.Instance.BuildSimpleAddToMeldCommand($"{cardView.CardModel}", ServerIdOf(meldId), isLeft));
    }

    /// <summary>Called by the meld manager: takes the joker into the hand, and sends the player's switch.</summary>
    public void SwitchJoker(string meldID, GamePieceView jokerCard, int index, GamePieceView selectedCard)
    {
        sentSwitch = new(meldID, index, jokerCard, selectedCard);
        SetJokerInsertIndex(jokerCard, selectedCard);
        MoveCardBackInHandReplacingJokerPlayer(jokerCard);
        Send(RummyCommandsBuilder.Instance.BuildSimpleSwitchCommand($"{selectedCard.CardModel}", ServerIdOf(meldID)));
    }

    public virtual void MoveCardBackInHandReplacingJokerPlayer(GamePieceView jokerCard)
    {
        jokerCard.ShowAddIndication(false);
        DeselectAndPutBackCardInHand(jokerCard);
        HandView.ArrangeHand();
    }

    /// <summary>Flies a piece of a meld to the opponent: the joker that he has replaced, or what he has taken back.</summary>
    public virtual void MoveCardBackInHandReplacingJokerOpponent(GamePieceView jokerCard)
    {
        jokerCard.LeaveFor(opponentHolder);
        jokerCard.Travel(jokerCard, Vector3.Zero, Vector3.Zero, jokerCard.Node.Scale, JokerFlightTime, Ease.Linear).WhenEnded(_ => jokerCard.Node.Destroy());
    }

    public virtual void PlayAddSFX() => Sounds.PlayMeldDrop();

    public virtual void PlayDropMeldSFX() => Sounds.PlayMeldDrop();

    public virtual void PlaySwitchJokerSFX() => Sounds.PlayMeldDrop();

    /// <summary>The end of every attempt to lay something down. If it has failed, the selected pieces go back into the hand.</summary>
    public override void OnMeldAddedOnTable(bool isValid)
    {
        if (Game.IsInReconnect)
            return;
        if (!isValid)
            MoveCardsBackToHandView();
        else
            SetMeldValue([.. Selected]);
        ForgetAttempt();
        if (!IsTileTable)
            HandView.ArrangeHand();
        Host.Raise(OnMeldAdded);
    }

    public void ReturnCardsBackToHand() => OnMeldAddedOnTable(false);

    /// <summary>Finds the meld that the server has just confirmed among those that the player has sent.</summary>
    /// <returns>Its key; null if he has sent no such meld.</returns>
    public string? TakeSentMeld(string cards)
    {
        var confirmed = CreateCardsFromString(cards);
        if (sentMelds.Find(sent => BaseHandView.IsSortedHandIsValid(confirmed, sent.Pieces)) is not { } meld)
            return null;
        sentMelds.Remove(meld);
        return meld.Key;
    }

    /// <summary>Lays down a meld that the server has made for the player. Its pieces stay selected, as those of his own melds do.</summary>
    public override bool CheckCardsAddedOnTable(string cards, int remainingCardsCount)
    {
        StopActiveDragging(returnCardToPlace: true);
        if (HandView.GetCardsInHand().Count == remainingCardsCount)
            return false;
        if (LayOnTable(Rummy51MeldManager.PiecesOf(CreateCardsFromString(cards), GetGamePieceViews()) ?? []) == null)
            throw new InvalidOperationException($"The server has laid {cards} for the player, but his hand has no such meld.");
        return true;
    }

    public override void OnCardAddResponse(string cards, string id, string cardPos)
    {
        addedCardView = null;
        SetSingleCardValue(id, cards, cardPos);
        OnMeldAddedOnTable(true);
        EnableUndoBtn(true);
        UpdateUndoMeldViews(id, cards);
        Host.Raise(OnCardAdd);
    }

    public override void OnSwitchResponse(string card, string id)
    {
        sentSwitch = null;
        OnMeldAddedOnTable(true);
        EnableUndoBtn(true);
        UpdateUndoMeldViews(id, card);
        Host.Raise(OnPlayerSwitch);
    }

    public override void SetMeldValue(List<GamePieceView> pieces)
    {
        if (ScoreOf(pieces) is { } points)
            contractIndicationPanel.SetMeldValue(points, tableContentsView);
    }

    /// <summary>A lay-off is worth what it adds to the points of its meld.</summary>
    public override void SetSingleCardValue(string meldId, string singleCard, string cardPos)
    {
        var meld = TableMelds.GetMeldViewByMeldId(TableMelds.GetRummmy51IdByMeldID(meldId))!;
        var cards = Rummy51MeldManager.GetCardListFromCardViews(meld.CardViews);
        var points = RummyHandToolsContract.FindMeldScore(cards, meld.meldType);
        cards.Remove(new Card(singleCard));
        contractIndicationPanel.SetMeldValue(points - RummyHandToolsContract.FindMeldScore(cards, meld.meldType), tableContentsView);
    }

    public override ContractIndicationPanelView GetContractIndicationPanel() => contractIndicationPanel;

    /// <summary>Shows the points of the selection on the panel, or takes them away.</summary>
    public void SetContractIndicationPanelValue(string value, bool show) => contractIndicationPanel.ShowSelectedCardsValue(value, show, tableContentsView, HandView);

    /// <summary>Called when the player's discard is confirmed. The panel leaves only if he has met the contract.</summary>
    public void HideContractIndicationPanel()
    {
        SetContractIndicationPanelValue("0", show: false);
        if (IsContractMet())
            contractIndicationPanel.DiscardAfterContractMet();
    }

    public void PlayIllegalContractAnimation() => contractIndicationPanel.PlayIllegalContractAnimation();

    /// <summary>Only a joker that goes to the tiles' rack needs a place chosen for it.</summary>
    protected virtual void SetJokerInsertIndex(GamePieceView jokerCard, GamePieceView selectedCard) { }

    /// <summary>Ends the attempt if the dragged piece is not the selected one.</summary>
    protected virtual bool IsDraggedPieceInvalid(GamePieceView selectedCard)
    {
        if (draggedCard == null || draggedCard == selectedCard)
            return false;
        LoggerController.Error($"somehow dragged tile {draggedCard.Node.Name} on pointer up event selected tile {selectedCard.Node.Name}. "
            + "it should not happen and needs fixing for real");
        ReturnCardsBackToHand();
        ResetCardInTransit();
        return true;
    }

    /// <summary>Adds the piece at the slot that it was meant for.</summary>
    protected bool TryToAddOverHighlight(DropTarget target, GamePieceView piece)
    {
        if (target.Slot is { } slot)
            TableMelds.AddAt(slot, piece);
        return target.Slot != null;
    }

    private string ServerIdOf(string key) => TableMelds.GetMeldIDByRummmy51Id(key)
        ?? throw new InvalidOperationException($"The server has not confirmed the meld {key} yet.");

    private void Send(MMessage move)
    {
        askedMove = AskedMove.Meld;
        HandView.DetectMelds();
        Game.DisableSortButton();
        tableContentsView.GetHintsView()?.RefreshDiscardHintTimer();
        RummyGameServerManager.Instance.Send(move);
    }

    /// <summary>Makes a meld the selection and puts it on the table, without sending it.</summary>
    /// <returns>Its key; null if it is no meld.</returns>
    private string? LayOnTable(List<GamePieceView> meld)
    {
        Selection.ClearCurrSelectedCards();
        Selection.Hold(meld);
        return TableMelds.AddMeldOnTable(meld, isPlayer: true);
    }

    /// <summary>Drops the selection and everything that shows it.</summary>
    private void ForgetAttempt()
    {
        isDragging = IsDraggingInHand = isDraggedCardPartOfMeld = false;
        EndMove(AskedMove.Meld);
        draggedCard = null;
        Selection.ClearCurrSelectedCards();
        HideHighlights();
        if (draggedCardsHolder is { Children.Count: 0 } holder)
            holder.DestroyNow();
    }
}
