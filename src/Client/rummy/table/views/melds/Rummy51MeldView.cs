using System.Globalization;
using System.Numerics;
using Engine;
using static rummy.views.MeldLine;

namespace rummy.views;

/// <summary>A meld of cards.</summary>
public sealed class Rummy51MeldView : ContractMeldView
{
    /// <summary>Lets the player's new meld fly in above the others.</summary>
    private const int AdditionalSortingOrderForMeld = 100;

    private const float TimeBetweenPieces = .1f;
    private const float FadeTime = .5f;

    /// <summary>How much larger than a piece a slot is, as a part of a full card's width.</summary>
    private const float SlotMargin = .2f;

    private Tween? move;

    /// <summary>False until the meld has had a place.</summary>
    private bool isPlaced;

    private Rummy51EntireMeldView Area => (Rummy51EntireMeldView)entireMeldView;

    public void SetSortingOrder(bool isRaised) =>
        Node.GetOrAdd<Canvas>().Order = int.Parse(MeldId, CultureInfo.InvariantCulture) + (isRaised ? AdditionalSortingOrderForMeld : 0);

    /// <summary>Moves the meld to a place in the area, and its pieces to their places in it, one after another. A piece that joins it sets off at once.</summary>
    /// <param name="undoAnim">Everything jumps.</param>
    public void RepositionMeldCards(Vector2 middle, MeldPlace place, bool undoAnim)
    {
        var seconds = undoAnim ? 0 : Area.CONTRACTION_TIME;
        var cardSize = new Vector2(CARD_WIDTH, CARD_HEIGHT) * Area.cardSizeFactor;
        DisableHighlightSlots();
        Node.Size = cardSize with { X = place.Width };
        move?.Cancel();
        move = Node.MoveTo(middle, isPlaced ? seconds : 0, Ease.Out);
        for (var i = 0; i < CardViews.Count; i++)
        {
            var piece = CardViews[i];
            if (piece.Node.Parent != meldHolder)
                piece.LeaveFor(meldHolder);
            piece.ShowMeldIndication(false);
            piece.EnableRaycasting(false);
            var wait = undoAnim || (isPlaced && piece.IsAloft) ? 0 : i * TimeBetweenPieces;
            piece.Travel(this, new(place.Pieces[i], 0, 0), Vector3.Zero, new(cardSize.X / piece.Node.Width), seconds, Ease.Out, wait)
                .WhenEnded(_ => SetSortingOrder(isRaised: false));
        }
        isPlaced = true;
        UpdateHighlightedSlots(cardSize, place.Width);
    }

    public override void ShowHideHighlightAnimation(Rummy51Highlight highlight, bool isOn) => highlight.Node.Get<Animator>()?.Play(isOn ? "Pulse" : "Still");

    public override void FadeOut() => meldHolder.GetOrAdd<Group>().FadeTo(0, FadeTime, Ease.Linear);

    public override void ClearJokerHighlightFromMeld() => Node.Attach(jokerHighlight!.Node);

    /// <summary>The pieces to the right cover the joker, so they must cover its slot too.</summary>
    protected override void PlaceJoker(int index)
    {
        var joker = CardViews[index].Node;
        meldHolder.Attach(jokerHighlight!.Node, joker.Index + 1);
        jokerHighlight.Node.Position = joker.Position;
    }

    private void UpdateHighlightedSlots(Vector2 cardSize, float width)
    {
        var size = cardSize + new Vector2(CARD_WIDTH * SlotMargin);
        var x = HIGHLIGHT_SPACING + (width - size.X) / 2;
        leftHighlight?.Node.Size = size;
        leftHighlight?.Node.Position = new(-x, 0);
        rightHighlight?.Node.Size = size;
        rightHighlight?.Node.Position = new(x, 0);
        jokerHighlight?.Node.Size = cardSize;
    }
}
