using System.Collections;
using System.Numerics;
using common;
using Engine;
using rummy.controllers;
using SkiaSharp;

namespace rummy.views;

/// <summary>A playing card. What rises and turns over is its body, since the hand keeps pulling the node itself back to its slot.</summary>
public class CardView : GamePieceView, IClick, IHasCursor
{
    private const double RaiseTime = .15;
    private const double MeldMarkLingerTime = 2.5;

    public Node body = null!;
    public Picture shadowImage = null!;
    public Picture cardImage = null!;
    public Shape cardMeldIndication = null!;
    public Shape cardAddIndication = null!;

    private Tween? raising;
    private float raise;
    private SKColorF? plainEdge;
    private Node? seal;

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

    public override void EnableRaycasting(bool raycastable) => cardImage.Touchable = raycastable;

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
        RaiseTo(show ? mark?.Raise ?? raise : 0);
    }

    public override void ShowAddIndication(bool show, MeldMark? mark = null)
    {
        cardAddIndication.Node.Active = show;
        plainEdge ??= cardAddIndication.Stroke;
        cardAddIndication.Stroke = mark?.Color ?? plainEdge.Value;
        seal?.Active = false;
        if (show && mark?.Seal is { } art)
            ShowSeal().Art = art;
    }

    /// <summary>Gives the card a gold edge and a seal, which stay until it is folded.</summary>
    public override void MarkAsLaidOff()
    {
        base.MarkAsLaidOff();
        ShowSeal();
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

    // The table sees the release first. If it has thrown the card, the discard phase is over by now, so one double tap is one discard.
    public void OnPointerClick(PointerEvent e)
    {
        if (e.ClickCount > 1 && BaseTableAnimationView.Instance is { TakesDoubleTap: true } table
            && Node.Parent == table.HandView.GetHolder() && GameController.Instance.CanClientDiscard())
            table.ThrowCard(this, releaseQueue: false, sendDiscardCommand: true);
    }

    private Picture ShowSeal()
    {
        seal ??= Host.Templates.Open("LayOffSeal", body);
        seal.Active = true;
        return seal.Get<Picture>()!;
    }

    private void RaiseTo(float height)
    {
        if (raise == height)
            return;
        raise = height;
        raising?.Cancel();
        raising = body.MoveYTo(-height, RaiseTime, Ease.Out);
    }
}
