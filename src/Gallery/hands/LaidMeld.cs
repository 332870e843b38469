using System.Numerics;
using Engine;
using rummy.models;

namespace Gallery.hands;

/// <summary>A meld on the table. It shows where cards of the hand can join it, and which joker they can free.</summary>
[Element]
public sealed class LaidMeld : Component
{
    private const float CardWidth = 122;
    private const float MarkWidth = 84;

    public Meld Meld { get; set; } = null!;

    public Node Cards { get; set; } = null!;

    public Template NewCard { get; set; } = null!;

    public Node LeftEnd { get; set; } = null!;

    public Node RightEnd { get; set; } = null!;

    /// <summary>Lies on the joker that can be taken.</summary>
    public Node JokerMark { get; set; } = null!;

    private ContractBench Bench => Node.GetAbove<ContractBench>()!;

    public void OnLeftEnd() => Bench.LayOff(this, isRight: false);

    public void OnRightEnd() => Bench.LayOff(this, isRight: true);

    public void OnJoker() => Bench.FreeJoker(this);

    /// <summary>Where a card of the meld is on the canvas.</summary>
    public Vector2 PlaceOf(int index) => Cards.Children[index].CanvasPosition;

    /// <summary>Shows the meld as it is now.</summary>
    /// <param name="joining">Cards of the hand that belong to the meld now: they come from where they are held.</param>
    public void Refresh(IReadOnlyList<HeldCard> joining)
    {
        foreach (var child in Cards.Children.ToArray())
            child.DestroyNow();
        foreach (var card in Meld)
            NewCard.Open(Cards).Find("Face")!.Get<Picture>()!.Art = "card-" + Decks.FaceOf(card);
        Cards.Width = CardWidth + (Meld.Count - 1) * Cards.Get<Fan>()!.Gap;
        MakeRoom();
        for (var i = 0; i < Meld.Count; i++)
        {
            if (joining.FirstOrDefault(held => ReferenceEquals(held.Card, Meld[i])) is not { } held)
                continue;
            var body = Cards.Children[i].Find("Body")!;
            body.CanvasPosition = held.Node.CanvasPosition;
            body.MoveTo(Vector2.Zero, .3, Ease.Out);
        }
    }

    /// <param name="joker">The place of the joker that can be taken; below 0 for none.</param>
    public void Offer(bool left, bool right, int joker)
    {
        LeftEnd.Active = left;
        RightEnd.Active = right;
        MakeRoom();
        JokerMark.Active = joker >= 0;
        if (joker >= 0)
            JokerMark.CanvasPosition = PlaceOf(joker);
    }

    /// <summary>For the marks at the ends, which cards need only sometimes.</summary>
    private void MakeRoom()
    {
        Cards.X = LeftEnd.Active ? MarkWidth : 0;
        Node.Width = Cards.X + Cards.Width + (RightEnd.Active ? MarkWidth : 0);
    }
}
