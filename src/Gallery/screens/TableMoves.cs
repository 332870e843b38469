/*
 * Acts out single moves on a Gin table with no match behind them. A click draws from the deck,
 * discards to the pile, or raises and lowers a card of the hand. Whether a drawn card is still
 * open is told by Floats on the hand's last child: Draw sets it, Discard and Deal ask for it. Draw
 * discards first, so a card drawn earlier goes to the pile before the next one comes.
 */
using System.Numerics;
using Engine;
using rummy;

namespace Gallery.screens;

/// <summary>What happens on a Gin table, with the times and sounds that it has in a match.</summary>
[Element]
public sealed class TableMoves : Component, IClick
{
    private const double Travel = .3;
    private const double HalfTurn = .125;
    private const double BetweenCards = .06;
    private const float BesideTheHand = 1.6f;

    /// <summary>
    /// Draw puts each face that it takes back at the end, so the four come round again and the
    /// queue doesn't run out.
    /// </summary>
    private readonly Queue<string> drawn = new(["classic-hearts-4", "classic-spades-ace", "classic-diamonds-7", "classic-clubs-2"]);

    public Fan Hand { get; set; } = null!;
    public Fan TheirHand { get; set; } = null!;
    public Node Deck { get; set; } = null!;
    public Node Pile { get; set; } = null!;
    public Node Me { get; set; } = null!;
    public Node Mirela { get; set; } = null!;
    public Template Card { get; set; } = null!;

    /// <summary>
    /// The hand must hold at least one card, or the index fails.
    /// </summary>
    private Node Newest => Hand.Node.Children[^1];

    /// <summary>A card of the own hand rises or goes down again, the deck gives one, the pile takes one.</summary>
    void IClick.OnPointerClick(PointerEvent e)
    {
        // The target may be a part inside a card or the deck, so its parents are asked too.
        for (var node = e.Target; node != null; node = node.Parent)
        {
            if (node == Deck)
                Draw();
            else if (node == Pile)
                Discard();
            else if (node.Parent == Hand.Node)
                Raise(node);
        }
    }

    private void Raise(Node card)
    {
        var clips = card.Get<Animator>()!;
        // The animator's own state decides the way, so no record of raised cards is kept.
        clips.SetTrigger(clips.State == "Raise" ? "lower" : "raise");
        RummySoundsController.Instance.PlayCardSelected();
    }

    /// <summary>The card that was drawn last; without one it isn't the time for it.</summary>
    public void Discard()
    {
        var card = Newest;
        // Draw calls here each time, so without a drawn card this has to end quietly.
        if (!card.Floats)
            return;
        RummySoundsController.Instance.PlayPlayerPlacingCardOnTable();
        card.Get<Animator>()!.SetTrigger("lower");
        card.Find("Drawn")!.Active = false;
        // The parent changes first, because the place, the turn and the scale that follow are
        // meant within the pile.
        Pile.Attach(card, keepPlace: true);
        card.MoveTo(new Vector2(-3, 2), Travel, Ease.Out);
        card.TurnTo(3, Travel, Ease.Out);
        card.ScaleTo(Pile.Children[0].Width / card.Width, Travel, Ease.Out);
    }

    public void Draw()
    {
        Discard();
        RummySoundsController.Instance.PlayDrawingCardFromDeck();
        var stack = Deck.GetBelow<CardStack>()!;
        Deck.GetBelow<Badge>()!.Count = --stack.Count;
        // Read before the new card opens in the hand, while Newest still means an older one.
        var size = Newest.Size;
        var card = Card.Open(Hand.Node);
        card.Floats = true;
        card.Size = size;
        card.CanvasPosition = Deck.CanvasPosition;
        // The count leaves out the drawn card. Ten older cards give 10 - 1 + 1.6 = 10.6, which is
        // 1.6 beyond the last index, 9.
        var count = Hand.Node.Children.Count - 1;
        var (place, turn) = Hand.PlaceOf(count - 1 + BesideTheHand, count);
        card.MoveTo(place, Travel, Ease.Out);
        card.TurnTo(turn, Travel, Ease.Out);
        var face = drawn.Dequeue();
        drawn.Enqueue(face);
        TurnOver(card, face);
        card.Find("Drawn")!.Active = true;
        card.Get<Animator>()!.SetTrigger("raise");
    }

    public void PassTurn()
    {
        // The own animator is the only record of whose turn it is; any state but "Turn" counts as
        // the opponent's.
        var isMine = Me.Get<Animator>()!.State == "Turn";
        var (from, to) = isMine ? (Me, Mirela) : (Mirela, Me);
        RummySoundsController.Instance.StartTurn();
        from.Get<Animator>()!.SetTrigger("wait");
        to.Get<Animator>()!.SetTrigger("turn");
        var time = to.GetBelow<TimeRing>()!;
        time.Left = 1;
        time.Run();
    }

    public void Deal()
    {
        // A drawn card has no part in the deal, so it goes before the hand is read by index.
        if (Newest.Floats)
            Newest.DestroyNow();
        // Both hands are read with the same index, so Hand needs at least as many cards as
        // TheirHand. With ten each, the last pair sets off at .54 seconds and lies at .84.
        for (var i = 0; i < TheirHand.Node.Children.Count; i++)
        {
            var delay = i * BetweenCards;
            Deal(TheirHand.Node.Children[i], delay);
            Deal(Hand.Node.Children[i], delay);
            Delay(delay, RummySoundsController.Instance.PlayDealing);
        }
    }

    /// <summary>What players write themselves, and more than a beginner sees.</summary>
    public void ShowLongTexts()
    {
        Set(Mirela, "Name", "Maximiliane von Hohenstein");
        Set(Mirela, "Points", "214");
        Set(Me, "Name", "נועה כהן-לוי");
        Set(Node.Find("Coins")!, "Number", "1,248,000");
        Set(Node.Find("Header")!, "Game", "Wildest jokers");

        static void Set(Node part, string name, string text) => part.Find(name)!.Get<Text>()!.Content = text;
    }

    private void Deal(Node card, double delay)
    {
        // Place and turn are kept before the card is moved to the deck, for they are where its
        // flight ends.
        var (place, turn, body) = (card.Position, card.Turn, card.Find("Body")!);
        card.CanvasPosition = Deck.CanvasPosition;
        card.Turn = 0;
        // Otherwise the cards that still wait would be seen lying on the deck.
        body.Active = false;
        Delay(delay, () => body.Active = true);
        card.MoveTo(place, Travel, Ease.Out, delay);
        card.TurnTo(turn, Travel, Ease.Out, delay);
    }

    private static void TurnOver(Node card, string face)
    {
        var body = card.Find("Body")!;
        // The face changes at the moment when the body has no width, so the change itself can't be
        // seen. Both halves take .25 seconds, a little less than the card's way to the hand.
        card.Sequence(turn => turn
            .Append(body.ScaleTo(new Vector2(0, 1), HalfTurn, Ease.In))
            .Call(() => body.Find("Face")!.Get<Picture>()!.Art = $"card-{face}")
            .Append(body.ScaleTo(Vector2.One, HalfTurn, Ease.Out)));
    }
}
