using Engine;

namespace Gallery;

/// <summary>A tile that lies on a board in space: it comes up under the pointer and turns over on a click.</summary>
public sealed class BoardTile : TwoSided, IHover, IClick, IHasCursor
{
    private const float Raised = 40;
    private const float Turning = 130;

    private Sequence? turn;

    /// <summary>What lifts; the node itself stays on the board.</summary>
    public Node Body { get; set; } = null!;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    public void TurnOver()
    {
        turn?.Finish();
        turn = this.Sequence(turn => turn
            .Append(Body.LiftTo(Turning, .2, Ease.Out))
            .Join(Body.TiltTo(new(0, 90, 0), .2, Ease.In))
            .Call(EdgeOn)
            .Append(Body.TiltTo(default, .2, Ease.Out))
            .Append(Body.LiftTo(0, .2, Ease.In)));
    }

    void IHover.OnPointerEnter(PointerEvent e) => Rise(Raised);

    void IHover.OnPointerExit(PointerEvent e) => Rise(0);

    void IClick.OnPointerClick(PointerEvent e) => TurnOver();

    private void Rise(float height)
    {
        if (turn is not { IsRunning: true })
            Body.LiftTo(height, .15, Ease.Out);
    }

    private void EdgeOn()
    {
        Exchange();
        // Else the new side would be seen from behind.
        Body.Angles = new(0, -90, 0);
    }
}
