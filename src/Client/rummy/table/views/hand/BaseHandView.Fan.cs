using System.Numerics;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;

namespace rummy.views;

// Where the pieces belong, and how they get there: slot moves, arranging and sorting.
public abstract partial class BaseHandView
{
    public const double HAND_ARRANGEMENT_TIME = .22;

    /// <summary>A piece that is nearer to its slot than this is in place.</summary>
    private const float InPlace = .001f;

    protected readonly FanLayouts defaultPositionsAndRotations = new();

    /// <summary>True if the order holds exactly the cards of the pieces.</summary>
    public static bool IsSortedHandIsValid(CardsList sortedOrder, IReadOnlyCollection<GamePieceView> pieces)
    {
        var left = new CardsList(sortedOrder);
        return left.Count == pieces.Count && pieces.All(piece => piece.CardModel != null && left.Remove(piece.CardModel));
    }

    /// <summary>Takes the hand size of the rules and builds the layouts that the game needs.</summary>
    public abstract void SetDefaultHandSize();

    public void ResetCurrentHandSize() => CurrNumOfCardsInHand = BaseHandSize;

    /// <summary>For a variant that deals fewer cards.</summary>
    public void InitSpecialHandSize(int numCards)
    {
        CurrNumOfCardsInHand = BaseHandSize = numCards;
        BuildSmallerDictionaries(numCards);
        BuildSmallerDictionaries(numCards + 1);
    }

    public void BuildSmallerDictionaries(int numOfCardsInHand) => defaultPositionsAndRotations.BuildSmaller(numOfCardsInHand, Rules.DefaultHandSize);

    public FanSlot GetTargetPositionAndRotationForIndex(int handSize, int indexPosition) => defaultPositionsAndRotations[handSize][indexPosition];

    /// <summary>Puts every piece at its slot at once, without turning it.</summary>
    public virtual void ResetCardsPositions()
    {
        foreach (var (piece, slot) in Pieces.Zip(defaultPositionsAndRotations.Find(CurrNumOfCardsInHand) ?? []))
            piece.Node.Position = slot.Position;
    }

    /// <param name="position">A slot; -1 for the one that the piece's place in the order gives.</param>
    public virtual void MoveCardToPosition(GamePieceView card, int position, Action? onMoveDone, double tweenTime)
    {
        if (position == -1)
            position = card.Node.Index;
        if (defaultPositionsAndRotations.Find(CurrNumOfCardsInHand) is not { } slots || position < 0 || position >= slots.Count)
        {
            LoggerController.Error($"tried to move card to position: {position} in hand size of: {CurrNumOfCardsInHand}");
            return;
        }
        var slot = slots[position];
        var seconds = Vector2.Distance(card.Node.Position, slot.Position) <= InPlace ? 0 : tweenTime;
        card.Travel(this, new(slot.Position, 0), new(0, 0, slot.Angle), Vector2.One, seconds, Ease.Out).Then(() => onMoveDone?.Invoke());
    }

    /// <summary>Moves every piece to its slot, but for the one that the player carries.</summary>
    /// <param name="ignoreCard">The index of a piece that stays where it is, or -1.</param>
    /// <param name="onHandArranged">Runs when the last piece has arrived; at once if there is none to move.</param>
    public virtual void ArrangeHand(int ignoreCard = -1, Action? onHandArranged = null, bool detectMeldsOnDone = true)
    {
        if (detectMeldsOnDone)
            onHandArranged += DetectMelds;
        CurrNumOfCardsInHand = NumOfCardsInHand;
        var moving = Pieces.Where((piece, index) => index != ignoreCard && !(TableController.isDragging && piece == TableController.draggedCard)).ToList();
        if (moving.Count == 0)
            onHandArranged?.Invoke();
        var arrivals = new CountingSemaphore(moving.Count, onHandArranged);
        moving.ForEach(piece => MoveCardToPosition(piece, -1, arrivals.Post, HAND_ARRANGEMENT_TIME));
    }

    /// <param name="sortDone">Runs when the pieces have moved; at once if the hand is locked or the order does not fit it.</param>
    public virtual void SortHand(CardsList sortedOrder, Action? sortDone, bool detectMeldsOnDone)
    {
        LoggerController.Write("SORT HAND");
        if (HandArrangementAllowed && ArrangeHandToBe(sortedOrder))
            ArrangeHand(onHandArranged: UnlockHand + sortDone, detectMeldsOnDone: detectMeldsOnDone);
        else
            sortDone?.Invoke();
    }

    /// <summary>Changes the order of the pieces without moving them on screen.</summary>
    /// <returns>False if the order has other cards than the hand.</returns>
    public virtual bool ArrangeHandToBe(CardsList sortedOrder)
    {
        if (!FitsHand(sortedOrder))
            return false;
        var pieces = Pieces;
        foreach (var card in sortedOrder)
        {
            var next = pieces.First(piece => piece.CardModel == card);
            pieces.Remove(next);
            next.Node.MoveTo(index: -1);
        }
        return true;
    }

    /// <summary>True if the order has exactly the cards of the hand; logs a warning otherwise.</summary>
    protected bool FitsHand(CardsList sortedOrder)
    {
        var pieces = Pieces;
        if (IsSortedHandIsValid(sortedOrder, pieces))
            return true;
        var held = string.Concat(pieces.Select(piece => piece.CardModel));
        LoggerController.Warning($"BestSort - sorted hand {sortedOrder}({sortedOrder.Count}) didn't match cards in Hand ={held}({pieces.Count})");
        return false;
    }

    protected void SetDefaultPositionsAndRotations(int handSize) => defaultPositionsAndRotations.Build(handSize, Rules);
}
