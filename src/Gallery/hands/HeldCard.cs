using System.Numerics;
using cardGames.models;
using Engine;

namespace Gallery.hands;

/// <summary>A card that can be tapped and carried about; what that does is up to its table.</summary>
[Element]
public sealed class HeldCard : Component, IHover, IClick, IDrag, IHasCursor
{
    private Card card = null!;
    private Vector2 grip;
    private bool isHovered, isMarked, isRaised;

    public Card Card
    {
        get => card;
        set
        {
            card = value;
            Front.Art = Bench.ArtOf(card);
        }
    }

    public Picture Front { get; set; } = null!;

    /// <summary>Lies around a marked card.</summary>
    public Node Frame { get; set; } = null!;

    public Canvas Above { get; set; } = null!;

    public bool IsCarried { get; private set; }

    /// <summary>Stands out from the others.</summary>
    public bool IsMarked
    {
        get => isMarked;
        set
        {
            if (isMarked == value)
                return;
            Frame.Active = isMarked = value;
            Rise();
        }
    }

    Cursor IHasCursor.Cursor => Cursor.Hand;

    private CardBench Bench => Node.GetAbove<CardBench>()!;

    /// <summary>Travels to a place within its parent, above the cards that stay.</summary>
    public void GoTo(Vector2 place, float turn, double seconds, double delay = 0)
    {
        Node.MoveTo(place, seconds, Ease.Out, delay).Then(() => Above.Enabled = IsCarried);
        LieDown(turn, seconds, delay);
    }

    /// <summary>Goes to another parent without leaving its place on the canvas.</summary>
    public void ComeTo(Node parent)
    {
        if (Node.Parent == parent)
            return;
        parent.Attach(Node, keepPlace: true);
        LieDown(0, .15);
    }

    void IHover.OnPointerEnter(PointerEvent e)
    {
        isHovered = true;
        Rise();
    }

    void IHover.OnPointerExit(PointerEvent e)
    {
        isHovered = false;
        Rise();
    }

    void IClick.OnPointerClick(PointerEvent e) => Bench.Tap(this);

    void IDrag.OnBeginDrag(PointerEvent e)
    {
        Node.CancelTweens();
        Above.Enabled = IsCarried = true;
        grip = Node.CanvasPosition - e.PressPosition;
        LieDown(0, .15);
    }

    void IDrag.OnDrag(PointerEvent e)
    {
        Bench.Carry(this, e.Position + grip);
        Node.CanvasPosition = e.Position + grip;
    }

    void IDrag.OnEndDrag(PointerEvent e)
    {
        IsCarried = false;
        Bench.Drop(this, Node.CanvasPosition);
    }

    /// <summary>Where it comes from, it can have been smaller, tilted or higher than here.</summary>
    private void LieDown(float turn, double seconds, double delay = 0)
    {
        Node.LiftTo(0, seconds, Ease.Out, delay);
        Node.TiltTo(new(0, 0, turn), seconds, Ease.Out, delay);
        Node.ScaleTo(1, seconds, Ease.Out, delay);
    }

    private void Rise()
    {
        if (isRaised == (isHovered || isMarked))
            return;
        isRaised = !isRaised;
        Node.Get<Animator>()!.Play(isRaised ? "Raise" : "Lower", blend: .1);
    }
}
