using System.Collections;
using System.Numerics;
using common;
using Engine;
using SkiaSharp;

namespace rummy.views;

/// <summary>A playing card. What rises and turns over is its body, while the node stays in its slot.</summary>
public class CardView : GamePieceView, IHasCursor
{
    private const float SelectedHeight = 50;
    private const double RaiseTime = .15;
    private const double MeldMarkLingerTime = 2.5;

    public Node body = null!;
    public Picture shadowImage = null!;
    public Picture cardImage = null!;
    public Shape cardMeldIndication = null!;
    public Shape cardAddIndication = null!;

    /// <summary>Takes the presses. It reaches from the risen body down to the slot, or a second click at the same place would meet the card beneath.</summary>
    public Visual touchArea = null!;

    private Tween? raising;
    private float raise;
    private float markHeight;
    private SKColorF? plainEdge;
    private Node? seal;

    public override Node Seen => body;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    public override void Setup() => cardMeldIndication.Node.Active = cardAddIndication.Node.Active = false;

    public override void ShowFace()
    {
        if (CardModel == null)
            LoggerController.Error("tried to show face on card object without a model. back will remain shown");
        UpdateCardDeck();
    }

    public override void TurnOver(double seconds) => this.Sequence(turn => turn
        .Append(body.ScaleTo(new Vector2(0, 1), seconds / 2, Ease.In))
        .Call(ShowFace)
        .Append(body.ScaleTo(Vector2.One, seconds / 2, Ease.Out)));

    public override void EnableRaycasting(bool raycastable) => touchArea.Touchable = raycastable;

    public override void DisableInteraction() => EnableRaycasting(false);

    public override IEnumerator DisableMeldIndication()
    {
        yield return Wait.Seconds(MeldMarkLingerTime);
        ShowMeldIndication(false);
    }

    public override void ShowBackgroundIndication(bool show, MeldMark? mark)
    {
        var line = cardMeldIndication.Node;
        line.Active = show;
        if (mark != null)
        {
            cardMeldIndication.Color = mark.Color;
            line.Width = mark.Length ?? Node.Width - 2 * line.X;
        }
        markHeight = show ? mark?.Raise ?? markHeight : 0;
        Rise(RaiseTime);
    }

    /// <summary>Lifts the card out of the fan if it is selected, or lowers it. Outside the fan, and while it is dragged, it lies low.</summary>
    /// <returns>Null if it doesn't move.</returns>
    public Tween? Rise(double seconds)
    {
        var standsOut = isSelected && BaseTableAnimationView.Instance is { } table && table.draggedCard != this && Node.Parent == table.HandView.GetHolder();
        var height = Math.Max(markHeight, standsOut ? SelectedHeight : 0);
        if (raise == height)
            return null;
        raise = height;
        touchArea.Node.Size = Node.Size + new Vector2(0, height);
        touchArea.Node.Y = -height / 2;
        raising?.Cancel();
        return raising = body.MoveYTo(-height, seconds, Ease.Out);
    }

    public override void ShowAddIndication(bool show, MeldMark? mark = null)
    {
        cardAddIndication.Node.Active = show;
        plainEdge ??= cardAddIndication.Stroke;
        cardAddIndication.Stroke = mark?.Color ?? plainEdge.Value;
        seal?.Active = false;
    }

    /// <summary>Gives the card a gold edge and a seal, which stay until it is folded.</summary>
    public override void MarkAsLaidOff()
    {
        base.MarkAsLaidOff();
        seal ??= Host.Templates.Open("LayOffSeal", body);
        seal.Active = true;
    }

    public override void SetCard(string? sprite)
    {
        if (sprite == null)
            LoggerController.Error("tried to put null sprite on card object. current image won't change");
        cardImage.Art = sprite ?? Graphics.CardBack;
    }

    public override void FlipImage(bool x, bool flip)
    {
        if (x)
            cardImage.MirrorX = flip;
        else
            cardImage.MirrorY = flip;
    }

    public override void FadeCard(float duration, float delay, Ease ease, bool andDestroy, Action? onDone)
    {
        shadowImage.Node.Active = cardMeldIndication.Node.Active = cardAddIndication.Node.Active = false;
        seal?.Active = false;
        cardImage.FadeTo(0, duration, ease, delay).Then(() =>
        {
            onDone?.Invoke();
            if (andDestroy)
                Node.Destroy();
        });
    }

    public override string? GetSpriteForShine() => cardImage.Art;

    public override void RotateCard(Vector3 rotation) => Node.Angles = rotation;
}
