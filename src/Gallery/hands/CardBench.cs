using System.Globalization;
using System.Numerics;
using cardGames.models;
using Engine;
using rummy;

namespace Gallery.hands;

/// <summary>A hand beside a deck and a pile. Whatever happens to the hand, it is solved anew at once.</summary>
[Element]
public abstract class CardBench : Component
{
    private const double Flight = .3;

    // The same deals in every run, so that pictures of them can be compared.
    private readonly Random random = new(1);

    /// <summary>The hand or its order is another one.</summary>
    public event Action? Changed;

    public CardHolder Held { get; set; } = null!;

    public MeldLines Lines { get; set; } = null!;

    public CardStack Deck { get; set; } = null!;

    /// <summary>How many cards the deck has left.</summary>
    public Badge Left { get; set; } = null!;

    /// <summary>Where cards lie that were taken out of the hand.</summary>
    public Node Pile { get; set; } = null!;

    public Template NewCard { get; set; } = null!;

    public Text Deadwood { get; set; } = null!;

    public Button Sorting { get; set; } = null!;

    /// <summary>Does what the hand allows now.</summary>
    public Button Action { get; set; } = null!;

    /// <summary>For a hand that leaves nothing over.</summary>
    public Particles Confetti { get; set; } = null!;

    public CardsList Hand => Held.Hand;

    /// <summary>Without the card that is drawn and thrown again.</summary>
    protected abstract int HandSize { get; }

    /// <summary>There is a card to throw.</summary>
    protected virtual bool IsDiscarding => Held.Cards.Count > HandSize;

    /// <summary>What lies here at first.</summary>
    protected abstract string Sample { get; }

    /// <summary>All cards of the game.</summary>
    protected abstract CardsList Cards { get; }

    /// <summary>False for cards that come only by name.</summary>
    protected virtual bool IsDealt(Card card) => true;

    /// <summary>The name of a card's picture.</summary>
    protected internal virtual string ArtOf(Card card) => "card-" + Decks.FaceOf(card);

    /// <summary>Cards besides those of the hand and the pile.</summary>
    protected virtual IEnumerable<Card> OnTable => [];

    /// <summary>What lies in the deck.</summary>
    private CardsList Rest
    {
        get
        {
            var rest = Cards;
            rest.RemoveSomeCards([.. Hand, .. Pile.AllBelow<HeldCard>().Select(thrown => thrown.Card), .. OnTable]);
            return new(rest.Where(IsDealt));
        }
    }

    /// <summary>Lays out the sample, as at first.</summary>
    public virtual void Begin() => Show(new(Sample));

    public void Deal()
    {
        Begin();
        Hold([]);
        var cards = Rest.ToArray();
        random.Shuffle(cards);
        Hold(new(cards.Take(HandSize + 1)));
        SortHeld();
        Refresh(apart: .03);
    }

    /// <summary>Takes these cards in place of the hand. Answers why it can't; nothing has changed then.</summary>
    public string Show(CardsList hand)
    {
        if (hand.Count > HandSize + 1)
            return $"{hand.Count} cards are too many: a hand has at most {HandSize + 1}.";
        var deck = Cards;
        deck.RemoveSomeCards(OnTable);
        if (hand.Find(card => !deck.Remove(card)) is { } missing)
            return $"The deck has no more {missing}.";
        Hold(hand);
        Held.Sort(hand);
        Refresh();
        return "";
    }

    /// <summary>Takes a card from the deck, if the hand has room.</summary>
    public void Draw()
    {
        var rest = Rest;
        if (IsDiscarding || rest.Count == 0)
            return;
        FromDeck(rest[random.Next(rest.Count)]).ComeTo(Held.Node);
        Refresh();
    }

    public void Sort()
    {
        SortHeld();
        Refresh();
    }

    /// <summary>A card of the hand goes to the pile, one of the pile into the hand.</summary>
    internal virtual void Tap(HeldCard card)
    {
        if (card.Node.Parent != Pile)
            Throw(card);
        else if (!IsDiscarding)
            card.ComeTo(Held.Node);
        Refresh();
    }

    /// <summary>The hand makes room where a card is carried over it.</summary>
    internal virtual void Carry(HeldCard card, Vector2 point)
    {
        if (!Held.IsNear(point) || (card.Node.Parent == Pile && IsDiscarding))
            return;
        if (Held.LetIn(card, point))
            Solve();
    }

    internal virtual void Drop(HeldCard card, Vector2 point)
    {
        if (Vector2.Distance(point, Pile.CanvasPosition) < 160)
            Throw(card);
        Refresh();
    }

    protected void Throw(HeldCard card)
    {
        card.IsMarked = false;
        card.ComeTo(Pile);
    }

    /// <summary>Sends all cards to their places and shows what the hand is worth now.</summary>
    /// <param name="apart">Seconds from one card's start to the next one's.</param>
    protected void Refresh(double apart = 0)
    {
        Arrange(Flight, apart);
        Deck.Count = Left.Count = Rest.Count;
        Solve();
    }

    protected virtual void Arrange(double seconds, double apart)
    {
        Held.Arrange(seconds, apart);
        var thrown = Pile.Children;
        for (var i = 0; i < thrown.Count; i++)
        {
            thrown[i].Active = i >= thrown.Count - 3;
            if (thrown[i].Get<HeldCard>() is { IsCarried: false } card)
                card.GoTo(new(i * 5 % 3 * 4 - 4, 0), i * 7 % 3 * 5 - 5, seconds);
        }
    }

    protected override void OnStarted() => Begin();

    /// <summary>Puts the hand into its best order.</summary>
    protected abstract void SortHeld();

    /// <summary>Shows what the cards are worth in the order in which they are held.</summary>
    protected abstract void Solve(CardsList hand);

    /// <summary>Marks the card that is best thrown.</summary>
    protected void Mark(Card? discard)
    {
        foreach (var card in Held.Cards)
            card.IsMarked = ReferenceEquals(card.Card, discard);
    }

    /// <param name="sorted">What the same cards leave in their best order.</param>
    protected void ShowDeadwood(int held, int sorted)
    {
        Deadwood.Content = held.ToString(CultureInfo.InvariantCulture);
        Sorting.Caption = sorted < held ? $"Sort for {sorted}" : "Sort";
    }

    protected void Allow(bool isAllowed, string caption)
    {
        Action.Reacts = isAllowed;
        Action.Caption = caption;
    }

    protected void Solve()
    {
        Solve(Hand);
        Host.Raise(Changed);
    }

    /// <summary>Changes the hand to these cards; those that it has already stay.</summary>
    private void Hold(CardsList hand)
    {
        foreach (var thrown in Pile.Children.ToArray())
            thrown.DestroyNow();
        var before = Held.Cards.ToList();
        foreach (var card in hand)
        {
            var held = before.Find(held => held.Card == card) ?? FromDeck(card);
            before.Remove(held);
            held.ComeTo(Held.Node);
        }
        foreach (var held in before)
            held.Node.DestroyNow();
    }

    protected HeldCard FromDeck(Card card)
    {
        var held = NewCard.Open<HeldCard>(Deck.Node.Parent!);
        held.Card = card;
        return held;
    }
}
