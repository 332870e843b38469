/*
 * Lays a hand of cards along a shallow arc and keeps their order in the node's children, with no
 * list of its own. LetIn and Sort change that order, while Arrange moves the cards to the places
 * that the Fan gives for their index. Spread sets the Fan's gap from the number of cards; LineOver
 * reuses the last gap, so it relies on Arrange or LetIn having run.
 */
using System.Numerics;
using cardGames.models;
using Engine;

namespace Gallery.hands;

/// <summary>The cards in a hand, on an arc.</summary>
public sealed class HeldHand : CardHolder
{
    private const float CardWidth = 188;
    private const float LineHeight = 152;
    private const float Radius = 3600;
    private const float WidestGap = 92;
    private const float Widest = 1060;

    private Fan arc = null!;

    public override IReadOnlyList<HeldCard> Cards => [.. Node.Children.Select(child => child.Get<HeldCard>()!)];

    public override float Bend => Radius + LineHeight;

    public override bool IsNear(Vector2 point) => MathF.Abs(point.Y - Node.CanvasPosition.Y) < 200;

    public override bool LetIn(HeldCard card, Vector2 point)
    {
        // Must be read before ComeTo, which brings the card to this node.
        var isNew = card.Node.Parent != Node;
        card.ComeTo(Node);
        Spread();
        var last = Node.Children.Count - 1;
        var x = Node.FromCanvas(point).X - Node.Width / 2;
        // x counts from the middle: with 11 cards, a gap of 92 and x = 100, 100 / 92 + 5 rounds to
        // index 6.
        var index = Math.Clamp((int)MathF.Round(x / arc.Gap + last / 2f), 0, last);
        if (index == card.Node.Index && !isNew)
            return false;
        card.Node.MoveTo(index);
        Arrange(.15);
        return true;
    }

    public override void Sort(IEnumerable<Card> order)
    {
        // Each match is removed, so equal cards of two decks get different views. A card that is
        // not held fails here.
        var cards = Cards.ToList();
        var index = 0;
        foreach (var card in order)
        {
            var held = cards.Find(held => held.Card == card)!;
            cards.Remove(held);
            held.Node.MoveTo(index++);
        }
    }

    public override void Arrange(double seconds, double apart = 0)
    {
        Spread();
        // A carried card keeps its index, which leaves its gap open.
        foreach (var card in Cards.Where(card => !card.IsCarried))
        {
            var (place, turn) = arc.PlaceOf(card.Node.Index, Node.Children.Count);
            card.GoTo(place, turn, seconds, card.Node.Index * apart);
        }
    }

    /// <summary>Each card lies over the one before, so the line ends where the next card begins.</summary>
    public override (Vector2 Place, float Turn, float Length) LineOver(int first, int last)
    {
        var seen = last == Node.Children.Count - 1 ? CardWidth : arc.Gap;
        var length = (last - first) * arc.Gap + seen - 22;
        // The line starts 8 past the first card's left edge. Cards 0 to 2 of 11 give a length of
        // 254, with its middle .45 gaps after card 0.
        var (place, turn) = arc.PlaceOf(first + (length - CardWidth + 16) / 2 / arc.Gap, Node.Children.Count);
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        return (place + new Vector2(sin, -cos) * LineHeight, turn, length * Bend / Radius);
    }

    protected override void OnCreated() => arc = Node.Get<Fan>()!;

    private void Spread()
    {
        // Up to 12 cards keep the full gap of 92; 13 share 1060 / 12, about 88.
        arc.Gap = Math.Min(WidestGap, Widest / Math.Max(1, Node.Children.Count - 1));
        arc.Spread = arc.Gap / Radius * 180 / MathF.PI;
    }
}
