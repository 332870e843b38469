using System.Globalization;
using cardGames.models;
using Engine;
using platform;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;
using static rummy.controllers.Rummy51MeldManager;

namespace rummy.controllers;

/// <summary>The pieces that the player has chosen for a meld, a lay-off or a joker switch. It refuses a piece that can't share a meld with the others.</summary>
[Element]
public class Rummy51SelectedCardController : Component
{
    /// <summary>As the index of <see cref="SelectCard"/>: the piece is not lifted.</summary>
    public const int AtOnce = -1;

    protected const float DeselectTime = .2f;
    private const float SelectTime = .1f;
    private const float TimeBetweenLifts = .05f;

    protected readonly List<GamePieceView> selected = [];

    /// <summary>Raised when a selection is complete: after the last piece of a batch has risen.</summary>
    public event Action<List<GamePieceView>>? OnCardsSelected;

    /// <summary>Null while no Contract or tile table is on screen.</summary>
    public static Rummy51SelectedCardController? Instance => Singles.Find<Rummy51SelectedCardController>();

    /// <summary>Cards are in the order of the hand, tiles in the order in which they were selected. Only this controller changes it.</summary>
    public IReadOnlyList<GamePieceView> currSelected => selected;

    protected static TableAnimationsViewRummy51 Controller =>
        TableAnimationsViewRummy51.Instance ?? throw new InvalidOperationException("The selection is not on a Contract or tile table.");

    public static bool IsCardsAreAMeld(IEnumerable<GamePieceView> pieces) => GetMeldFromCardList(pieces) != null;

    public static string GetCardViewListString(IEnumerable<GamePieceView> pieces) => string.Concat(pieces.Select(piece => piece.CardModel));

    /// <param name="index">The piece's place in a batch whose pieces rise one after another, or <see cref="AtOnce"/>.</param>
    /// <param name="last">It is the batch's last piece.</param>
    /// <param name="onLastComplete">Runs when the last piece has risen; never with <see cref="AtOnce"/>.</param>
    public void SelectCard(GamePieceView piece, int index, bool last, Action? onLastComplete = null)
    {
        if (!selected.Contains(piece))
            selected.Add(piece);
        if (!DeselectOtherCardsIfNeededAfterSelect(piece))
            return;
        if (index == AtOnce)
            AfterSelectingCards();
        else
            Delay(index * TimeBetweenLifts, () => Lift(piece, last ? onLastComplete + AfterSelectingCards : null));
    }

    /// <summary>Adds pieces that leave the hand, or have left it. They don't rise, and need not fit together.</summary>
    public void Hold(IEnumerable<GamePieceView> pieces) => selected.AddRange([.. pieces.Except(selected)]);

    public void DeselectCards(GamePieceView piece)
    {
        selected.Remove(piece);
        Lower(piece, DeselectTime);
        if (selected.Count > 1 && !IsMeldOrPotentialMeld(selected))
            DeselectAllCards();
        ShowSelection();
    }

    public void DeselectAllCards() => DeselectAllCardsExceptOne(null);

    /// <summary>Empties the selection. Whoever takes a piece on from there finds it where it is seen.</summary>
    public virtual void ClearCurrSelectedCards()
    {
        var before = selected.ToList();
        selected.Clear();
        before.ForEach(piece => Lower(piece, DeselectTime));
        UpdateMeldAreaGlow();
        if (before.Count >= Meld.MIN_MATCHED_SIZE)
            UpdateSelectedCounterView(selected);
    }

    /// <summary>Only tiles have places to snap back to.</summary>
    public virtual void DeselectAllAndMoveBackImmediately() { }

    /// <summary>Only a tile can be moved by a tap on an empty place.</summary>
    public virtual void TranslateGamePieceInHandByClick(PointerEvent eventData, Action? onMoveDone) { }

    /// <summary>Puts the selection into the order of a meld.</summary>
    /// <returns>False if there is none; the selection is then unchanged.</returns>
    public bool OrganizeMeld()
    {
        if (InOrderOfMeld(selected, out var problem) is { } ordered)
        {
            Replace(ordered);
            return true;
        }
        Platform.Current.CrashReporter.Log(problem + " Original Meld: " + GetCardViewListString(selected));
        return false;
    }

    public bool IsMeldOrPotentialMeld(List<GamePieceView> pieces) =>
        pieces.Count > 1 && (IsCardsAreAMeld(pieces) || pieces.TrueForAll(piece => piece.CardModel!.IsJoker) || IsPartOfMeld(pieces));

    /// <summary>Lifts a card out of the fan, or lowers it. A card that has left the hand stays where it is.</summary>
    /// <param name="onlyHighlight">For tiles on the board, which are not moved.</param>
    /// <returns>Null if nothing moves.</returns>
    public virtual Tween? VisuallySelectCard(GamePieceView piece, bool isSelect, float duration, bool onlyHighlight)
    {
        if (piece is not CardView card || !piece.IsAlive() || piece.Node.Parent != Controller.HandView.GetHolder())
            return null;
        piece.ShowAddIndication(isSelect);
        return card.Rise(duration);
    }

    // While one table replaces another both exist for a moment, and the new one must take over.
    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>Called with the piece already in the selection.</summary>
    /// <returns>False if the piece was refused.</returns>
    protected virtual bool DeselectOtherCardsIfNeededAfterSelect(GamePieceView piece)
    {
        if (selected.Count > 1)
            Replace([.. Controller.HandView.Pieces.Intersect(selected)]);
        return KeepWhatCanMeld(piece);
    }

    /// <summary>
    /// If the new piece doesn't go with the others, a complete meld stays selected, or else the new piece alone. A meld need not lie in its
    /// order: a card that was just drawn stands at the end of the hand.
    /// </summary>
    /// <returns>False if the piece was refused.</returns>
    protected bool KeepWhatCanMeld(GamePieceView piece)
    {
        if (selected.Count < 2)
            return true;
        if (InOrderOfMeld(selected, out _) is { } whole)
        {
            Replace(whole);
            return true;
        }
        if (IsMeldOrPotentialMeld(selected))
            return true;
        TableAnimationsViewRummy51.Hint(ErrorsConsts.NotAMeld);
        if (InOrderOfMeld(selected.FindAll(other => other != piece), out _) is { } before)
        {
            Replace(before);
            return false;
        }
        DeselectAllCardsExceptOne(piece);
        return true;
    }

    /// <summary>True if pieces that are no meld yet could become one.</summary>
    protected virtual bool IsPartOfMeld(List<GamePieceView> pieces) => CanFillRun(pieces)
        || (pieces is [{ CardModel: { } first }, { CardModel: { } second }] && RummyHandToolsContract.IsPartOfValidMeld(first, second));

    /// <summary>The glow invites the player, so a going out does without it.</summary>
    protected void UpdateMeldAreaGlow() =>
        Controller.TableMelds.entireMeldView.SetMeldAreaGlow(!TableAnimationsViewRummy51.IsGoingOut && IsCardsAreAMeld(selected));

    protected static void UpdateSelectedCounterView(List<GamePieceView> pieces)
    {
        var points = TableAnimationsViewRummy51.ScoreOf(pieces);
        Controller.SetContractIndicationPanelValue(points?.ToString(CultureInfo.InvariantCulture) ?? "", show: points != null);
    }

    /// <summary>True if the pieces are part of a run, and the rest of the hand has what is missing between them.</summary>
    private static bool CanFillRun(List<GamePieceView> pieces)
    {
        const int LowAce = 1;
        var chosen = GetCardListFromCardViews(pieces);
        var rest = GetCardListFromCardViews(Controller.HandView.Pieces.Except(pieces));
        var cards = chosen.FindAll(card => !card.IsJoker);
        if (cards.DistinctBy(card => card.Suit).Count() != 1 || cards.DistinctBy(card => card.Rank).Count() != cards.Count)
            return false;
        var jokers = chosen.Count - cards.Count + rest.Count(card => card.IsJoker);
        return new[] { LowAce, (int)Card.RankType.Ace }.Any(ace =>
        {
            int PlaceOf(Card card) => card.Rank == Card.RankType.Ace ? ace : (int)card.Rank;
            var places = cards.ConvertAll(PlaceOf);
            var gaps = Enumerable.Range(places.Min(), places.Max() - places.Min()).Except(places);
            return gaps.Count(gap => !rest.Exists(card => !card.IsJoker && card.Suit == cards[0].Suit && PlaceOf(card) == gap)) <= jokers;
        });
    }

    private void Lift(GamePieceView piece, Action? done)
    {
        // While it waited for its turn, the piece may have been deselected.
        if (!piece.IsAlive() || !selected.Contains(piece))
            return;
        if (VisuallySelectCard(piece, isSelect: true, SelectTime, onlyHighlight: false) is { } lift)
            lift.Then(() => done?.Invoke());
        else
            done?.Invoke();
    }

    private void Lower(GamePieceView piece, float duration) => VisuallySelectCard(piece, isSelect: false, duration, onlyHighlight: false);

    private void DeselectAllCardsExceptOne(GamePieceView? kept)
    {
        var others = selected.FindAll(piece => piece != kept);
        selected.RemoveAll(others.Contains);
        others.ForEach(piece => Lower(piece, DeselectTime));
    }

    private void AfterSelectingCards()
    {
        ShowSelection();
        Host.Raise(OnCardsSelected, selected);
    }

    private void ShowSelection()
    {
        UpdateMeldAreaGlow();
        UpdateSelectedCounterView(selected);
        Controller.HandView.DetectMelds();
    }

    private void Replace(List<GamePieceView> selection)
    {
        selected.Clear();
        selected.AddRange(selection);
    }

    /// <param name="problem">What is wrong if the pieces are no meld in any order.</param>
    private static List<GamePieceView>? InOrderOfMeld(List<GamePieceView> pieces, out string problem)
    {
        problem = "";
        foreach (var order in new List<GamePieceView>[] { [.. pieces], [.. Enumerable.Reverse(pieces)] })
        {
            if (IsCardsAreAMeld(order))
                return order;
        }
        var melds = OptimalMeldsCalculator.getOptimumMelds(GetCardListFromCardViews(pieces), isBeforeDiscard: false).myOptimumMelds;
        if (melds is [var meld] && meld.Count == pieces.Count)
            return PiecesOf(meld, pieces);
        problem = melds.Count == 1 ? "wrong card count " + melds[0].Count : "wrong meld count " + melds.Count;
        return null;
    }
}
