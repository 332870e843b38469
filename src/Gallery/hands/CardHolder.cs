using System.Numerics;
using cardGames.models;
using Engine;

namespace Gallery.hands;

/// <summary>Where cards or tiles lie in an order that the player chooses.</summary>
[Element]
public abstract class CardHolder : Component
{
    /// <summary>In their order.</summary>
    public abstract IReadOnlyList<HeldCard> Cards { get; }

    public CardsList Hand => new(Cards.Select(held => held.Card));

    /// <summary>The radius of a line over several cards.</summary>
    public virtual float Bend => float.PositiveInfinity;

    public abstract bool IsNear(Vector2 point);

    /// <summary>Makes room for a card that is carried here. Answers whether that changed the order.</summary>
    public abstract bool LetIn(HeldCard card, Vector2 point);

    public abstract void Sort(IEnumerable<Card> order);

    /// <summary>Sends all cards to their places, except the one that is carried.</summary>
    /// <param name="apart">Seconds from one card's start to the next one's.</param>
    public abstract void Arrange(double seconds, double apart = 0);

    /// <summary>Where a line over these cards lies, seen from the middle of the holder.</summary>
    public abstract (Vector2 Place, float Turn, float Length) LineOver(int first, int last);
}
