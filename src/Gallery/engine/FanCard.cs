using System.Numerics;
using Engine;

namespace Gallery;

/// <summary>A card in a <see cref="CardFan"/>: it comes up under the pointer, can be moved, and turns over on a double click.</summary>
public sealed class FanCard : TwoSided, IHover, IClick, IDrag, IHasCursor
{
    private const float Raised = 48;

    private CardFan fan = null!;
    private Vector2 grip;

    /// <summary>What moves; the node itself stays in its place, so that the pointer doesn't lose it.</summary>
    public Node Body { get; set; } = null!;

    public Canvas Above { get; set; } = null!;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    protected override void OnCreated()
    {
        base.OnCreated();
        fan = Node.GetAbove<CardFan>()!;
    }

    public void TurnOver() => this.Sequence(turn => turn
        .Append(Body.ScaleTo(new Vector2(0, 1), .125, Ease.In))
        .Call(Exchange)
        .Append(Body.ScaleTo(Vector2.One, .125, Ease.Out)));

    /// <summary>Travels to its place in the fan.</summary>
    public void GoTo(Vector2 place, float turn, double seconds)
    {
        Node.MoveTo(place, seconds, Ease.Out).Then(() => Above.Enabled = false);
        Node.TurnTo(turn, seconds, Ease.Out);
    }

    void IHover.OnPointerEnter(PointerEvent e) => Body.MoveYTo(-Raised, .15, Ease.Out);

    void IHover.OnPointerExit(PointerEvent e) => Body.MoveYTo(0, .15, Ease.Out);

    void IClick.OnPointerClick(PointerEvent e)
    {
        if (e.ClickCount % 2 == 0)
            TurnOver();
    }

    void IDrag.OnBeginDrag(PointerEvent e)
    {
        Node.CancelTweens();
        Above.Enabled = true;
        grip = Node.CanvasPosition - e.PressPosition;
        Node.TurnTo(0, .15, Ease.Out);
    }

    void IDrag.OnDrag(PointerEvent e)
    {
        Node.CanvasPosition = e.Position + grip;
        fan.MakeRoomFor(this);
    }

    void IDrag.OnEndDrag(PointerEvent e) => fan.Arrange(.3);
}
