using System.Globalization;
using cardGames.models;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.views;

/// <summary>The player's hand at a Contract table, and the base of the tiles' rack. Only neighbours make a meld, and a selected piece cuts the hand in two.</summary>
public class Rummy51HandView : BaseHandView
{
    private const int NotCounted = -1;
    private const int UnknownDeadwood = -1;

    private int _numJokersAfterDraw = NotCounted;

    public static Rummy51HandView? Instance => Singles.Find<Rummy51HandView>();

    private static TableAnimationsViewRummy51? Controller => TableAnimationsViewRummy51.Instance;

    private static IReadOnlyList<GamePieceView> Selected => Rummy51SelectedCardController.Instance?.currSelected ?? [];

    /// <summary>True if a hand of so many cards still holds the one that will be discarded.</summary>
    public static bool GetIsDiscarding(int cardCount) => cardCount == Rules.HandSize + 1
        || RummyModelManager.Instance.GetTable() is { HasPlayerTaken: true };

    public override void SetDefaultHandSize()
    {
        CurrNumOfCardsInHand = BaseHandSize = Rules.DefaultHandSize;
        for (var size = 0; size <= BaseHandSize + 1; size++)
            SetDefaultPositionsAndRotations(size);
    }

    public override void SortHand(CardsList sortedOrder, Action? sortDone, bool detectMeldsOnDone)
    {
        // First, because lowering a selected card would cut its way to its new slot short.
        if (Selected.Count > 0)
        {
            Controller?.HideHighlights();
            Rummy51SelectedCardController.Instance?.ClearCurrSelectedCards();
        }
        base.SortHand(sortedOrder, sortDone, detectMeldsOnDone);
    }

    /// <summary>The round may end while a going out is still shown, and moves the pieces itself.</summary>
    public override void ResetCardsPositions()
    {
        if (!TableAnimationsViewRummy51.IsGoingOut)
            base.ResetCardsPositions();
    }

    /// <summary>The runs of neighbouring pieces.</summary>
    protected virtual List<List<GamePieceView>> Groups => [Pieces];

    public virtual List<GamePieceView> GetCurrentHandCardViews() => Pieces;

    /// <summary>The runs of neighbouring pieces that are not selected.</summary>
    public virtual List<List<GamePieceView>> GetSplitHands()
    {
        List<List<GamePieceView>> parts = [[]];
        foreach (var piece in GetCurrentHandCardViews())
        {
            if (piece.isSelected)
                parts.Add([]);
            else
                parts[^1].Add(piece);
        }
        return parts.FindAll(part => part.Count > 0);
    }

    /// <summary>The melds of the hand, whatever is chosen of it: whoever holds a piece, drags it or goes out means the melds that he has laid side by side.</summary>
    public List<List<GamePieceView>> FindMelds() => MeldsIn(Groups).ConvertAll(found => found.Pieces);

    /// <summary>Marks and numbers the melds from left to right, stores the hand's order, and reports what the melds are worth.</summary>
    public override void DetectMelds()
    {
        // While the new hand is dealt from the model, the pieces on screen must not be written back to it.
        if (!allowMeldDetection || Controller is not { isHuntWorking: false } controller || IsBeingDealt(controller))
            return;
        var pieces = GetCurrentHandCardViews();
        pieces.ForEach(piece => piece.CardModel!.PartOfMeld = null);
        GetCardsInHand(updateModel: true);
        var marks = new Dictionary<GamePieceView, MeldMark?>();
        var melds = MeldsIn(GetSplitHands());
        foreach (var (number, (meld, marked)) in melds.Index())
        {
            meld.ID = number.ToString(CultureInfo.InvariantCulture);
            foreach (var piece in marked)
            {
                piece.CardModel!.PartOfMeld = meld.ID;
                marks[piece] = MarkOf(piece, meldNumber: number, endsMeld: piece == marked[^1]);
            }
        }
        if (Rummy51SelectedCardController.IsCardsAreAMeld(Selected))
        {
            foreach (var piece in pieces.Intersect(Selected))
                marks[piece] = MarkOf(piece, meldNumber: null, endsMeld: piece == Selected[^1]);
        }
        pieces.ForEach(piece => piece.ShowMeldIndication(marks.ContainsKey(piece), marks.GetValueOrDefault(piece)));

        controller.CheckShowHuntGoingOut(pieces.Count, pieces.Count - FindMelds().Sum(meld => meld.Count));
        var points = Game.GetMeldsValueContract(melds.ConvertAll(found => found.Meld), UnknownDeadwood, updateModel: true);
        if (pieces.Count >= Rules.DefaultHandSize && Selected.Count < Meld.MIN_MATCHED_SIZE)
            controller.contractIndicationPanel.ShowMeldsInHandValue(show: true, points);
    }

    public int GetJokerCountInCurrentHand() => GetCurrentHandCardViews().Count(piece => piece.CardModel!.IsJoker);

    public void SetJokersCardCount() => _numJokersAfterDraw = GetJokerCountInCurrentHand();

    public void ResetJokersCardCount() => _numJokersAfterDraw = NotCounted;

    /// <returns>-1 between the player's discard and his next draw.</returns>
    public int GetJokerCountAfterDraw() => _numJokersAfterDraw;

    /// <summary>Lets the pointer find the pieces, or hides them from it.</summary>
    public virtual void SetRayCasting(bool state) => Node.GetOrAdd<Group>().Blocks = state;

    protected override void OnCreated()
    {
        Singles.Newest(this);
        SpecificAwake();
        Enabled = false;
    }

    protected void SpecificAwake()
    {
        if (Game.RummyRules != null)
            SetDefaultHandSize();
    }

    // Late, because the dragged piece is placed by pointer events and by a tween.
    protected override void OnLateUpdate() => SetHandPositions();

    protected virtual void SetHandPositions() => FollowFan();

    /// <param name="meldNumber">Null for the meld that is selected.</param>
    protected virtual MeldMark? MarkOf(GamePieceView piece, int? meldNumber, bool endsMeld)
    {
        var mark = meldNumber < meldsIndicationSprites.Count ? meldsIndicationSprites[meldNumber.Value] : GetMeldAddingCardMaterial();
        return FitMark(mark, piece.Node.Index, endsMeld, isMeldNext: false);
    }

    private bool IsBeingDealt(TableAnimationsViewRummy51 controller) => controller.GetTableModel.State == RummyGameState.Deal && !HandArrangementAllowed;

    private List<(Meld Meld, List<GamePieceView> Pieces)> MeldsIn(List<List<GamePieceView>> parts) =>
    [
        .. from part in parts
           let cards = Rummy51MeldManager.GetCardListFromCardViews(part)
           // A part that is the whole hand must leave a piece for the discard.
           let isDiscarding = part.Count == NumOfCardsInHand && GetIsDiscarding(part.Count)
           let best = ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(cards, meldsOnTable: null, isDiscarding)
           from found in best.indexedMelds.OrderBy(found => found.startIndex)
           select (found.validMeld, part[found.startIndex..(found.endIndex + 1)]),
    ];
}
