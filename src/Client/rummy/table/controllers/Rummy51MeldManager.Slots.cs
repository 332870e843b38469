using System.Numerics;
using cardGames.models;
using common;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;
using static rummy.views.EntireMeldView;

namespace rummy.controllers;

// Where a piece fits: the tests, the drop slots that show their result, and the hints when it fits nowhere.
public sealed partial class Rummy51MeldManager
{
    private const float WideToastWidth = 1200;
    private const float WideToastHeight = 250;

    /// <summary>The piece for which slots have been looked for since they were last switched off.</summary>
    public GamePieceView? HighlightedPiece { get; private set; }

    public bool areHighlightsOn { get; private set; }

    /// <summary>The first of equally near slots wins.</summary>
    public static Rummy51Highlight? GetClosestHighlight(Vector2 point, IEnumerable<Rummy51Highlight> slots) =>
        slots.MinBy(slot => Vector2.DistanceSquared(slot.Node.CanvasPosition, point));

    public static bool IsSetContainsTwoJokers(ContractMeldView meldView) =>
        meldView is { meldType: Meld.MeldType.SET, CardViews.Count: Meld.MIN_MATCHED_SIZE } && meldView.CardViews.Count(piece => CardOf(piece).IsJoker) == 2;

    public static bool IsNonJokerCardOtherThanSelectedCard(ContractMeldView meldView, GamePieceView piece) =>
        meldView.CardViews.Select(CardOf).FirstOrDefault(card => !card.IsJoker)?.Rank != CardOf(piece).Rank;

    /// <returns>The place of the joker that the piece can replace, or -1.</returns>
    public int GetJokerIndex(GamePieceView piece, string key) => RummyHandToolsContract.GetJokerIndex(CardOf(piece), MeldOf(key));

    public bool IsCardFitJokerInMeld(GamePieceView piece, string key) => !CardOf(piece).IsJoker && GetJokerIndex(piece, key) != NoJoker;

    public bool IsCanAddCardToMeld(string key, bool isLeft, GamePieceView piece) => MeldCreatedFromAdding(piece, key, isLeft) != null;

    /// <returns>The meld that the lay-off would make, or null.</returns>
    public Meld? MeldCreatedFromAdding(GamePieceView piece, string key, bool isLeft) =>
        isLeft ? MeldCreatedFromAddingOnLeft(piece, key) : MeldCreatedFromAddingOnRight(piece, key);

    /// <summary>A piece that can take a joker's place is offered only the switch.</summary>
    public Meld? MeldCreatedFromAddingOnRight(GamePieceView piece, string key)
    {
        if (IsCardFitJokerInMeld(piece, key) || (!CardOf(piece).IsJoker && IsSetContainsTwoJokers(ViewOf(key))))
            return null;
        return GetMeldFromCardList(new CardsList(MeldOf(key).Append(CardOf(piece))));
    }

    /// <summary>Sets grow only on the right.</summary>
    public Meld? MeldCreatedFromAddingOnLeft(GamePieceView piece, string key) =>
        MeldOf(key) is { Type: Meld.MeldType.RUN } run ? GetMeldFromCardList(new CardsList(run.Prepend(CardOf(piece)))) : null;

    /// <summary>Lights every slot that the piece fits, unless slots are lit already.</summary>
    public void HighlightAllMelds(GamePieceView piece)
    {
        if (areHighlightsOn)
            return;
        HighlightedPiece = piece;
        foreach (var view in entireMeldView.GetAllMeldViews())
        {
            if (IsSetContainsTwoJokers(view) && !CardOf(piece).IsJoker && IsNonJokerCardOtherThanSelectedCard(view, piece))
                continue;
            foreach (var mode in WaysToAdd(piece, view.MeldId))
            {
                entireMeldView.AddHighlight(view.MeldId, mode, mode == ADD_TO_MELD_MODE.TAKE_JOKER ? GetJokerIndex(piece, view.MeldId) : NoJoker);
                areHighlightsOn = true;
            }
        }
    }

    public void DisableAllHighlights()
    {
        entireMeldView.DisableAllHighlightedSlots();
        areHighlightsOn = false;
        HighlightedPiece = null;
    }

    /// <summary>The slots that are lit.</summary>
    public List<Rummy51Highlight> GetAllHighlights() => [.. entireMeldView.GetAllMeldViews().SelectMany(view => view.LitSlots)];

    /// <summary>The slots that the piece fits, lit or not.</summary>
    public List<Rummy51Highlight> GetAllMatchingHighlights(GamePieceView piece) => [.. entireMeldView.GetAllMeldViews()
        .SelectMany(view => WaysToAdd(piece, view.MeldId).Select(view.GetHighlight))
        .OfType<Rummy51Highlight>()];

    /// <summary>Adds the piece at a slot that it fits.</summary>
    public void AddAt(Rummy51Highlight slot, GamePieceView piece)
    {
        if (slot.IsJokerHighlight())
            SwitchJoker(piece, slot.meldView);
        else
            AddToMeld(piece, slot.meldView.MeldId, isPlayer: true, slot.IsLeftHighlight());
    }

    /// <summary>Tells the player why a meld has not taken his piece. Of two toasts only the first is seen.</summary>
    public void ShowAddToMeldErrors(GamePieceView piece, string key)
    {
        var isContractMet = Controller.IsContractMet();
        if (!isContractMet && WaysToAdd(piece, key).Any())
            ToastManager.Instance.ShowMultiLineToast(ErrorsConsts.CompleteContractBeforeAdd, WideToastWidth, WideToastHeight);
        TableAnimationsViewRummy51.Hint(WhyNotAdded(piece, key, isContractMet));
    }

    private static bool IsFormingRunWithMeld(Meld meld, GamePieceView piece, int index)
    {
        var cards = new CardsList(meld);
        cards.Insert(index, CardOf(piece));
        return ContractRummyCalculator_OrderedHand.isRun(cards);
    }

    private string WhyNotAdded(GamePieceView piece, string key, bool isContractMet)
    {
        var meld = MeldOf(key);
        if (meld is { Type: Meld.MeldType.SET, Count: Meld.MAX_SET_SIZE })
            return ErrorsConsts.SetIsComplete;
        if (!IsSetContainsTwoJokers(ViewOf(key)))
            return isContractMet || GetJokerIndex(piece, key) == NoJoker ? ErrorsConsts.InvalidAdd : ErrorsConsts.CompleteContractBeforeSwitch;
        if (!IsFormingRunWithMeld(meld, piece, 0) && !IsFormingRunWithMeld(meld, piece, meld.Count))
            return ErrorsConsts.InvalidAdd;
        var brand = GameController.PlaysTiles ? MultiAppManager.App.Tessora : MultiAppManager.App.Brisko;
        return string.Join("-", meld.Select(card => card.IsJoker ? "Joker" : card.Rank.GetCardRankStringForUser(brand))) + " " + ErrorsConsts.IsASet;
    }

    /// <summary>In the order in which they win over each other.</summary>
    private IEnumerable<ADD_TO_MELD_MODE> WaysToAdd(GamePieceView piece, string key)
    {
        if (IsCardFitJokerInMeld(piece, key))
            yield return ADD_TO_MELD_MODE.TAKE_JOKER;
        if (IsCanAddCardToMeld(key, isLeft: false, piece))
            yield return ADD_TO_MELD_MODE.RIGHT;
        if (IsCanAddCardToMeld(key, isLeft: true, piece))
            yield return ADD_TO_MELD_MODE.LEFT;
    }
}
