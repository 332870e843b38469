/*
 * Lays the cards below its node out in a fan, in the order of the children. While a card is held,
 * MakeRoomFor moves it in that order and the others make way; Arrange ends this and sends it to
 * its place too.
 */
using Engine;

namespace Gallery;

/// <summary>A hand of cards.</summary>
[Element]
public sealed class CardFan : Component
{
    private const float Gap = 98;
    private const float Turn = 2.6f;
    private const float Drop = 2.9f;

    private FanCard? moving;

    protected override void OnStarted() => Arrange(0);

    public void TurnAllOver()
    {
        foreach (var card in Node.AllBelow<FanCard>())
            card.TurnOver();
    }

    /// <summary>Puts all cards into their places.</summary>
    public void Arrange(double seconds)
    {
        moving = null;
        PlaceAll(seconds);
    }

    /// <summary>The others let a card in where it is held.</summary>
    internal void MakeRoomFor(FanCard card)
    {
        moving = card;
        var last = Node.Children.Count - 1;
        // With five cards the middle is index 2, so a card held at X = 98 gets 1 + 2 = 3. Beyond
        // the ends it is clamped.
        var index = Math.Clamp((int)MathF.Round(card.Node.X / Gap + last / 2f), 0, last);
        if (index == card.Node.Index)
            return;
        card.Node.MoveTo(index);
        PlaceAll(.15);
    }

    private void PlaceAll(double seconds)
    {
        for (var i = 0; i < Node.Children.Count; i++)
        {
            // Of five cards the first is at -2: 196 to the left, 4 × 2.9 = 11.6 in Y and turned by
            // -5.2.
            var fromMiddle = i - (Node.Children.Count - 1) / 2f;
            if (Node.Children[i].Get<FanCard>() is { } card && card != moving)
                card.GoTo(new(fromMiddle * Gap, fromMiddle * fromMiddle * Drop), fromMiddle * Turn, seconds);
        }
    }
}
