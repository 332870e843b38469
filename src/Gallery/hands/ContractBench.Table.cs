/*
 * Keeps the melds on the table and moves cards from the hand to them. The moves follow the
 * solution in best, whose indexes point into the held cards and into laid, or test a single card
 * dropped on a meld. Exchange swaps a card for a joker, while Join and LayMeld put cards down and
 * remove their views through Leave. Each public or dropped move ends with Refresh, which solves
 * the hand again and so renews those indexes.
 */
using System.Numerics;
using cardGames.models;
using Engine;
using rummy.models;
using rummy.rules;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Gallery.hands;

/// <summary>The melds on the table, and how cards of the hand get there.</summary>
public sealed partial class ContractBench
{
    /// <summary>
    /// In these codes 0 is the ten: a diamond run from 4 to 7, a set of eights with a joker, and a
    /// club run from ten to queen.
    /// </summary>
    private static readonly string[] SampleMelds = ["4D5D6D7D", "8S8H*J", "0CJCQC"];

    /// <summary>
    /// The order matters, because the solver gets the melds in this order and answers with indexes
    /// into it. New melds go to the end, so earlier indexes stay valid.
    /// </summary>
    private readonly List<LaidMeld> laid = [];

    /// <summary>How many cards of the hand lie on the table.</summary>
    private int cardsLaid;

    /// <summary>
    /// Once set, the table stays usable whatever the hand's remaining melds are worth. Only
    /// LaySamples clears it.
    /// </summary>
    private bool hasReachedContract;

    public Node Theirs { get; set; } = null!;

    public Node Mine { get; set; } = null!;

    public Template NewMeld { get; set; } = null!;

    /// <summary>
    /// The bench takes these cards out of the deck, so a card on the table can't be dealt or typed
    /// into the hand as well.
    /// </summary>
    protected override IEnumerable<Card> OnTable => laid.SelectMany(meld => meld.Meld);

    /// <summary>Lays everything that the best way uses.</summary>
    public void LayMelds()
    {
        var cards = Held.Cards;
        var combo = best;
        // Exchanges put the joker into the same card view, so they shift no place in the hand that
        // the later steps look up.
        foreach (var found in combo.indexedSwitches)
            Exchange(cards[found.index], laid[found.meldIndex], found.indexOfJoker);
        foreach (var add in combo.indexedAdds)
            Join(laid[add.meldIndex], CardsOf(add, cards), add.isRight);
        foreach (var meld in combo.indexedMelds)
            LayMeld(cards.Skip(meld.startIndex).Take(meld.validMeld.Count), meld.validMeld.Type);
        // This has to be set before Refresh, or the remaining hand would have to earn the contract
        // again.
        hasReachedContract = true;
        if (Held.Cards is [var last] && IsDiscarding)
            Throw(last);
        if (Held.Cards.Count == 0)
            Confetti.Play();
        Refresh();
    }

    /// <summary>Adds the cards that are offered for this end of a meld.</summary>
    internal void LayOff(LaidMeld meld, bool isRight)
    {
        // Expects an offer from the last Solve for this meld and end; without one, add would be
        // null.
        var add = best.indexedAdds.Find(add => laid[add.meldIndex] == meld && add.isRight == isRight)!;
        Join(meld, CardsOf(add, Held.Cards), isRight);
        Refresh();
    }

    /// <summary>Takes the joker that is offered, for the card that it stands for.</summary>
    internal void FreeJoker(LaidMeld meld)
    {
        var found = best.indexedSwitches.Find(found => laid[found.meldIndex] == meld)!;
        Exchange(Held.Cards[found.index], meld, found.indexOfJoker);
        Refresh();
    }

    /// <summary>Dropped on a meld, a card frees the joker there or joins the meld, if it can.</summary>
    internal override void Drop(HeldCard card, Vector2 point)
    {
        // Only a card still in the hand can be used on a meld. One from the pile, or one dropped
        // elsewhere, takes the inherited path.
        if (laid.Find(meld => meld.Node.CanvasBounds.Contains(point.X, point.Y)) is not { } meld || card.Node.Parent != Held.Node)
        {
            base.Drop(card, point);
            return;
        }
        Use(card, meld, point);
        Refresh();
    }

    /// <summary>
    /// Compares references, so the very card that the solver chose is found even if an equal one is
    /// held.
    /// </summary>
    private static IEnumerable<HeldCard> CardsOf(IndexedAdd add, IReadOnlyList<HeldCard> held) =>
        add.cardsToAdd.Select(card => held.First(view => ReferenceEquals(view.Card, card)));

    /// <summary>
    /// Tests this card alone, not the best way. Freeing a joker comes before joining, and the half
    /// of the meld under the card is only a preference: 8D dropped on the left of 4D5D6D7D still
    /// joins on the right if that is the only add found.
    /// </summary>
    private void Use(HeldCard card, LaidMeld meld, Vector2 point)
    {
        if (!CanUseTable)
            return;
        var joker = RummyHandToolsContract.GetJokerIndex(card.Card, meld.Meld);
        var adds = getAllAddsOrderedHand([card.Card], [meld.Meld]);
        var isRight = point.X > meld.Node.CanvasPosition.X;
        if (joker >= 0)
            Exchange(card, meld, joker);
        else if ((adds.Find(add => add.isRight == isRight) ?? adds.FirstOrDefault()) is { } add)
            Join(meld, [card], add.isRight);
    }

    private void Exchange(HeldCard card, LaidMeld meld, int index)
    {
        var joker = meld.Meld[index];
        // The joker's place is read before the meld changes, so that the card view can start there
        // and travel back to the hand.
        var place = meld.PlaceOf(index);
        meld.Meld[index] = card.Card;
        meld.Refresh([card]);
        card.Card = joker;
        card.Node.CanvasPosition = place;
    }

    /// <summary>
    /// On the left each card goes in at index 0, so the last one ends up first: 3D, then 2D, before
    /// 4D gives 2D3D4D. The meld is refreshed while the joining views still exist, since Leave
    /// destroys them.
    /// </summary>
    private void Join(LaidMeld meld, IEnumerable<HeldCard> cards, bool isRight)
    {
        var joining = cards.ToList();
        foreach (var card in joining)
            meld.Meld.Insert(isRight ? meld.Meld.Count : 0, card.Card);
        meld.Refresh(joining);
        Leave(joining);
    }

    private void LayMeld(IEnumerable<HeldCard> cards, Meld.MeldType type)
    {
        var leaving = cards.ToList();
        Add(new Meld(leaving.Select(card => card.Card), type), Mine, leaving);
        Leave(leaving);
    }

    /// <summary>
    /// Counting the laid cards keeps IsDiscarding right, as it adds them to those still held.
    /// </summary>
    private void Leave(List<HeldCard> cards)
    {
        cardsLaid += cards.Count;
        foreach (var card in cards)
            card.Node.DestroyNow();
    }

    private void Add(Meld meld, Node row, IReadOnlyList<HeldCard> joining)
    {
        var view = NewMeld.Open<LaidMeld>(row);
        view.Meld = meld;
        view.Refresh(joining);
        laid.Add(view);
    }

    /// <summary>
    /// The samples come from no hand, so they join without card views and leave cardsLaid at zero.
    /// </summary>
    private void LaySamples()
    {
        foreach (var meld in laid)
            meld.Node.DestroyNow();
        laid.Clear();
        (cardsLaid, hasReachedContract) = (0, false);
        foreach (var cards in SampleMelds.Select(codes => new CardsList(codes)))
            Add(new Meld(cards, isSet(cards) ? Meld.MeldType.SET : Meld.MeldType.RUN), Theirs, []);
    }
}
