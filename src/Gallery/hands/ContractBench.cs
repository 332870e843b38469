/*
 * Solves a Contract hand together with the melds on the table and shows what it allows. Every
 * change of the hand reaches Solve, which stores the best way, draws lines over the melds, offers
 * adds and jokers on the laid melds, and updates points, deadwood and the action button. The table
 * counts only once the hand's own melds are worth the contract value or have been laid. Begin lays
 * the sample melds, and the other half of the class carries out the moves that best describes.
 */
using cardGames.models;
using Engine;
using rummy.rules;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Gallery.hands;

/// <summary>A Contract hand beside melds on the table, which it can use once its own melds have reached the contract.</summary>
public sealed partial class ContractBench : Rummy51Bench
{
    /// <summary>
    /// Its indexes hold only for the hand order and table of the last Solve. It starts empty, so it
    /// can be read before then.
    /// </summary>
    private IndexedCombo best = new([], [], [], [], []);

    public Text Points { get; set; } = null!;

    public ProgressBar Reached { get; set; } = null!;

    public Node Check { get; set; } = null!;

    /// <summary>
    /// Laid cards still count, so laying melds doesn't use up the duty to throw a card.
    /// </summary>
    protected override bool IsDiscarding => Held.Cards.Count + cardsLaid > HandSize;

    protected override string Sample => "9S0SJSQS7H7C7D3H4H5HKCKDKS8D";

    private bool CanUseTable => hasReachedContract || PointsOf(best) >= Rules.contractValue;

    public override void Begin()
    {
        // The samples must lie first, because the inherited Begin checks the hand against the deck
        // without them and then solves against them.
        LaySamples();
        base.Begin();
    }

    protected override void SortHeld()
    {
        var cards = RummyHandToolsContract.ArrangeOptimalHandContract(Hand, IsDiscarding);
        // Moves the card to throw to the end, after solving the arranged hand again to learn what
        // is left over.
        if (DiscardOf(BestWay(cards).leftovers) is { } discard)
            cards.MoveCardToEnd(discard);
        Held.Sort(cards);
    }

    protected override void Solve(CardsList hand)
    {
        best = BestWay(hand);
        Mark(DiscardOf(best.leftovers));
        // Melds get one line over their whole span. Cards for adds and joker exchanges get a line
        // each, over a single place.
        Lines.Show([
            .. best.indexedMelds.Select(meld => new HeldMeld(meld.startIndex, meld.endIndex, RummyHandToolsContract.FindMeldScore(meld.validMeld, meld.validMeld.Type))),
            .. best.indexedAdds.SelectMany(PlacesOf).Concat(best.indexedSwitches.Select(found => found.index)).Select(place => new HeldMeld(place, place)),
        ]);
        for (var i = 0; i < laid.Count; i++)
        {
            // An index of -1 tells the meld that no joker is offered.
            laid[i].Offer(best.indexedAdds.Exists(add => add.meldIndex == i && !add.isRight), best.indexedAdds.Exists(add => add.meldIndex == i && add.isRight),
                best.indexedSwitches.Find(found => found.meldIndex == i)?.indexOfJoker ?? -1);
        }
        // A row that is too long for the table becomes smaller.
        foreach (var row in new[] { Theirs, Mine })
            row.Scale = new(Math.Min(1, row.Parent!.Width / row.Width));
        ShowWorth(hand);
    }

    private static int PointsOf(IndexedCombo way) => RummyHandToolsContract.CalcMeldsPoints(way.GetUnIndexedMeldList());

    /// <summary>
    /// An add of one card gives one place, not the same place twice; one from 3 to 4 gives both.
    /// </summary>
    private static IEnumerable<int> PlacesOf(IndexedAdd add) => add.startIndex == add.endIndex ? [add.startIndex] : [add.startIndex, add.endIndex];

    /// <summary>
    /// Tries the hand with the table first. If its own melds then miss the contract value, that way
    /// isn't allowed yet, and the hand is solved again without the table, so no adds or exchanges
    /// are offered.
    /// </summary>
    private IndexedCombo BestWay(CardsList hand)
    {
        var way = detectOrderedMeldsAddsSwitches(hand, [.. laid.Select(meld => meld.Meld)], IsDiscarding);
        return hasReachedContract || PointsOf(way) >= Rules.contractValue ? way : detectOrderedMeldsAddsSwitches(hand, null, IsDiscarding);
    }

    private void ShowWorth(CardsList hand)
    {
        var points = PointsOf(best);
        Points.Content = hasReachedContract ? "Met" : $"{points}<size=30><color=soft> of {Rules.contractValue}";
        // The cast keeps the fraction, which integer division would drop.
        Reached.Amount = hasReachedContract ? 1 : (float)points / Rules.contractValue;
        Check.Active = CanUseTable;
        ShowDeadwood(DeadwoodOf(best.leftovers), DeadwoodOf(BestWay(RummyHandToolsContract.ArrangeOptimalHandContract(hand, IsDiscarding)).leftovers));
        var (melds, others) = (best.indexedMelds.Count, best.indexedAdds.Count + best.indexedSwitches.Count);
        // Going out may leave one card if a card must still be thrown, otherwise none.
        var goesOut = hand.Count > 0 && best.leftovers.Count <= (IsDiscarding ? 1 : 0);
        Allow(CanUseTable && melds + others > 0, goesOut ? "Go out" : melds == 0 && others > 0 ? "Lay off" : CaptionFor(melds));
    }
}
