using System.Numerics;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.views;

/// <summary>
/// The player's hand on screen. Its pieces are the children of one holder, and their order is the order of the hand: the first
/// is the leftmost, and each lies over the one before. This file has the pieces, and how they come and go.
/// </summary>
[Element]
public abstract partial class BaseHandView : Component, IMovesUp
{
    private const double DealtPieceTime = .08;

    public Template cardPrefab = null!;

    /// <summary>Holds pieces while they are out of the fan.</summary>
    public Node auxiliryHand = null!;

    public Node handArea = null!;

    /// <summary>Dealt pieces start on a line through it, each over its slot.</summary>
    public Node cardsOriginPoint = null!;

    /// <summary>The marks of the first, second, ... meld. The last entry marks a piece that is being added to a meld.</summary>
    public List<MeldMark> meldsIndicationSprites = [];

    /// <summary>The hand as last read or given. It outlives a refresh, so that the player's own order does.</summary>
    public CardsList? CurrentHand { get; set; }

    /// <summary>The hand may be dragged, sorted and spread.</summary>
    public bool HandArrangementAllowed { get; set; } = true;

    /// <summary>False while the end of a round or a tutorial shows marks of its own.</summary>
    public bool allowMeldDetection { get; set; } = true;

    /// <summary>The hand size whose layout the slot moves use.</summary>
    public int CurrNumOfCardsInHand { get; set; } = 13;

    /// <summary>The number of cards that are dealt.</summary>
    public int BaseHandSize { get; set; } = 13;

    public float GetTransitionDepth { get; set; }

    public int NumOfCardsInHand => GetHolder().Children.Count;

    /// <summary>A copy, so the hand may change while it is read.</summary>
    public List<GamePieceView> Pieces => [.. GetHolder().Children.Select(child => child.Get<GamePieceView>()).OfType<GamePieceView>()];

    /// <summary>The order of the hand with the pieces that are out of it, carried or laid, so that each can come back to its place.</summary>
    private List<GamePieceView> places = [];

    protected static GameController Game => GameController.Instance;

    protected static IRummyRules Rules => Game.RummyRules ?? throw new InvalidOperationException("The hand can't be laid out before the match has its rules.");

    protected static BaseTableAnimationView TableController =>
        RummyGTFactory.Instance?.GetAnimationView() ?? throw new InvalidOperationException("The hand is not on a table.");

    public virtual Node GetHolder() => Node;

    /// <summary>The cards in their order on screen.</summary>
    /// <param name="updateModel">Also stores that order as the player's hand.</param>
    /// <param name="emptyAsNull">For hands that can have gaps.</param>
    public virtual CardsList GetCardsInHand(bool updateModel = true, bool emptyAsNull = false)
    {
        RememberPlaces();
        CurrentHand = new(Pieces.Select(piece => piece.CardModel).OfType<Card>());
        if (updateModel)
            Game.UpdateCardsOrderInHand(CurrentHand);
        return new(CurrentHand);
    }

    /// <summary>Sorting the hand into this order would move nothing.</summary>
    public virtual bool LiesIn(CardsList order) => GetCardsInHand().SequenceEqual(order);

    /// <summary>The place in the order to which a piece comes back; the last one for a piece that has never been in the hand.</summary>
    public int HomeOf(GamePieceView? piece)
    {
        RememberPlaces();
        return places.TakeWhile(other => other != piece).Count(other => other.Node.Parent == GetHolder());
    }

    /// <summary>The piece that can be seen at a point of the canvas.</summary>
    public GamePieceView? PieceAt(Vector2 point) => Pieces.FindLast(piece => PointingAreaView.Holds(piece.Seen, point));

    /// <summary>
    /// Called before the hand makes room for another piece. The result tells which of the present ones the player means by a point of the canvas then. His hand
    /// follows his eyes late, so he aims between the old place of a piece and its new one. If he has changed the hand since, it tells of none.
    /// </summary>
    /// <returns>Its second argument says how far he has followed the pieces to their new places, from 0 to 1.</returns>
    public Func<Vector2, float, GamePieceView?> RememberLook()
    {
        var pieces = Pieces;
        var look = pieces.ConvertAll(piece => (Piece: piece, Place: piece.Seen.CanvasPosition));
        // The last piece leaves a place to which only the new one comes, and is still meant there.
        return (point, followed) => pieces.SequenceEqual(Pieces.Intersect(pieces)) ? MeantAt(point, followed) ?? MeantAt(point, followed: 0) : null;

        GamePieceView? MeantAt(Vector2 point, float followed) =>
            look.FindLast(seen => PointingAreaView.Holds(seen.Piece.Seen, point + (1 - followed) * (seen.Piece.Seen.CanvasPosition - seen.Place))).Piece;
    }

    /// <summary>Puts a piece back into the hand, at the place that it had there. <see cref="ArrangeHand"/> then moves it.</summary>
    public void BringHome(GamePieceView piece) => piece.LeaveFor(GetHolder(), HomeOf(piece));

    public virtual List<List<GamePieceView>> GetMeldsInHand() =>
        [.. Pieces.Where(piece => piece.CardModel?.PartOfMeld != null).GroupBy(piece => piece.CardModel!.PartOfMeld).Select(meld => meld.ToList())];

    public virtual List<Meld>? GetMeldList() => null;

    /// <summary>Fills the empty hand without a deal, in the remembered order as far as that still fits, or else in its best one.</summary>
    public virtual void GiveCardsToClient(CardsList hand)
    {
        HandArrangementAllowed = false;
        CurrNumOfCardsInHand = hand.Count;
        CurrentHand = InRememberedOrder(hand, CurrentHand) ?? Game.BestOrderOf(hand);
        foreach (var card in CurrentHand.ToArray())
            AddCardToHand(card);
        InvokingUtils.InvokeNextFrame(() =>
        {
            UnlockHand();
            DetectMelds();
        }, this);
    }

    /// <summary>The piece lies in its slot at once.</summary>
    public virtual void AddCardToHand(Card card)
    {
        var piece = cardPrefab.Open<GamePieceView>(GetHolder());
        piece.SetCard(card, changeName: true, showFace: true);
        MoveCardToPosition(piece, -1, onMoveDone: null, tweenTime: 0);
    }

    /// <summary>Starts the shuffle and the deal, which hands over the cards one by one.</summary>
    public virtual void InitDeal()
    {
        var shuffle = TableController.ShuffleView ?? throw new InvalidOperationException("This table has no shuffle view to deal with.");
        shuffle.CardDealtPlayback = GiveCardToClient;
        shuffle.PlayDealAnimation();
    }

    /// <summary>Adds the next card of the model's hand.</summary>
    public void GiveCardToClient()
    {
        var index = NumOfCardsInHand;
        var piece = cardPrefab.Open<GamePieceView>(cardsOriginPoint);
        piece.Node.X += GetTargetPositionAndRotationForIndex(CurrNumOfCardsInHand, index).Position.X;
        piece.SetCard(TableController.GetCardFromModel(index), changeName: true, showFace: true);
        GetHolder().Attach(piece.Node, keepPlace: true);
        MoveCardToPosition(piece, index, onMoveDone: null, DealtPieceTime);
    }

    /// <summary>Destroys all pieces and locks the hand. Arrangements that are under way never report.</summary>
    public virtual void ClearHand(bool rememberLastHand)
    {
        HandArrangementAllowed = false;
        StopRoutines();
        this.CancelTweens();
        // A card that is being dragged out of the fan still counts. With one card too few, the remembered order would be thrown away.
        if (CurrentHand != null && auxiliryHand.GetBelow<GamePieceView>()?.CardModel is { } dragged)
            CurrentHand = [.. CurrentHand, dragged];
        foreach (var piece in GetHolder().Children.Concat(auxiliryHand.Children).ToArray())
            piece.DestroyNow();
        if (!rememberLastHand)
            CurrentHand = null;
    }

    /// <summary>Destroys the pieces of other cards. The rest stay, so that presses on them still count.</summary>
    /// <returns>The cards that have no piece yet.</returns>
    public CardsList KeepOnly(CardsList cards)
    {
        var missing = new CardsList(cards);
        foreach (var piece in Pieces.Where(piece => piece.CardModel == null || !missing.Remove(piece.CardModel)))
            piece.Node.DestroyNow();
        return missing;
    }

    /// <summary>Throws if the hand has no such card, after asking for the table anew. Of two equal ones it takes the one that isn't part of a meld.</summary>
    public GamePieceView GetCardViewFromCard(Card card)
    {
        if (Pieces.Where(piece => piece.CardModel == card).MinBy(piece => piece.CardModel!.PartOfMeld != null) is { } found)
            return found;
        Game.ReconnectForRefresh(fullRefresh: false);
        throw new InvalidOperationException("tried to retrieve card that is not in hand: " + card);
    }

    public void LockHand() => HandArrangementAllowed = false;

    public void UnlockHand()
    {
        Enabled = true;
        HandArrangementAllowed = true;
    }

    public void ResetHand() => UnlockHand();

    public void AllowMeldDetection(bool allow) => allowMeldDetection = allow;

    public void OverrideCurrentHand(CardsList? hand) => CurrentHand = hand;

    /// <summary>Lets the pointer find the pieces.</summary>
    public virtual void NormalSortingOrder() => Node.GetOrAdd<Group>().Blocks = true;

    /// <summary>Hides the pieces from the pointer.</summary>
    public virtual void TopSortingOrder() => Node.GetOrAdd<Group>().Blocks = false;

    public void ChangeSortingOrder(int order) => Node.GetOrAdd<Canvas>().Order = order;

    public MeldMark GetMeldAddingCardMaterial() => meldsIndicationSprites[^1];

    /// <summary>Marks the Gin melds that neighbouring cards make.</summary>
    public virtual void DetectMelds()
    {
        if (!allowMeldDetection)
            return;
        var hand = Game.GetMeldsInHandGin(GetCardsInHand(), updateModel: true);
        var pieces = Pieces;
        var marks = new MeldMark?[pieces.Count];
        var ends = hand.MeldsIdx.Zip(hand.Melds, (start, meld) => start + meld.Count).ToList();
        for (var meld = 0; meld < ends.Count; meld++)
        {
            var (start, end) = (hand.MeldsIdx[meld], ends[meld]);
            var mark = meldsIndicationSprites[meld];
            // Only a meld that touches another one on its left is raised, so that they look like two.
            if (!ends.Contains(start))
                mark = mark with { Raise = 0 };
            for (var i = start; i < end; i++)
                marks[i] = FitMark(mark, i, endsMeld: i == end - 1, isMeldNext: hand.MeldsIdx.Contains(end));
        }
        for (var i = 0; i < pieces.Count; i++)
            pieces[i].ShowMeldIndication(marks[i] != null, marks[i]);
        GinFTUERulesController.Instance?.cardsInMeld = marks.Count(mark => mark != null);
    }

    public void HideAllMeldIndications()
    {
        Pieces.ForEach(piece => piece.ShowMeldIndication(false));
        allowMeldDetection = false;
    }

    /// <summary>The hand in the order that the player had made, with new cards at the right; null if there is no such order, or the two differ too much.</summary>
    public static CardsList? InRememberedOrder(CardsList hand, CardsList? remembered)
    {
        if (remembered is not { Count: > 0 })
            return null;
        if (hand.Count > remembered.Count)
        {
            LoggerController.Warning("upon returning from BG the cards are abnormaly different");
            return null;
        }
        // Each remembered card takes one of the hand's, so that the two copies of a card in a double deck are counted.
        var added = new CardsList(hand);
        var kept = new CardsList(remembered.Where(added.Remove));
        if (hand.Count < remembered.Count && added.Count > 0)
        {
            LoggerController.Warning("upon returning from BG the cards are different");
            return null;
        }
        return kept + added;
    }

    /// <summary>Takes the present order over. What is out of the hand or being dragged stays behind its old neighbour.</summary>
    private void RememberPlaces()
    {
        var before = places.FindAll(piece => piece.IsAlive());
        places = Pieces.FindAll(piece => piece != TableController.draggedCard);
        foreach (var (i, piece) in before.Index())
        {
            if (!places.Contains(piece))
                places.Insert(i == 0 ? 0 : places.IndexOf(before[i - 1]) + 1, piece);
        }
    }

    /// <summary>The pieces' lines join into one over the meld, which ends where the last piece is covered.</summary>
    protected MeldMark FitMark(MeldMark mark, int index, bool endsMeld, bool isMeldNext)
    {
        const float Overlap = 12;
        var standsOut = endsMeld && mark.Raise > 0 && !isMeldNext;
        if (defaultPositionsAndRotations.Find(NumOfCardsInHand) is not { } slots || index == slots.Count - 1 || standsOut)
            return mark;
        var uncovered = Vector2.Distance(slots[index].Position, slots[index + 1].Position);
        return mark with { Length = uncovered + (endsMeld ? -Overlap : 2 * Overlap) };
    }
}
