using common;
using Engine;
using rummy.comm;

namespace rummy.views;

// The hints that take more than a line.
public partial class TableAnimationsViewRummy51
{
    private const float TapToWinFadeTime = .25f;
    private const float TapToWinTime = 3;

    /// <summary>Tells the player that throwing his last card wins the round.</summary>
    public Node? tapToWinTooltip;

    [Names(ContentKind.Picture)]
    public string? invalidMeldErrorImage;

    protected Tween? tapToWinSequence { get; private set; }

    public void ShowPartOfMeldError() =>
        ToastManager.Instance.ShowOneLinerToastWithImage(ErrorsConsts.PartOfMeld, invalidMeldErrorImage, textWidth: 750, textHeight: 225, position: new(0, -30), time: 3);

    public static void ShowDrawOrPickupCardErrorToast() =>
        ToastManager.Instance.ShowMultiLineToast(ErrorsConsts.DrawOrPickup, width: 660, heigth: 175, position: new(0, -35), LongHintTime);

    /// <summary>The player has tried to take a second card.</summary>
    public void ShowDrawDuringDiscardPhaseErrors()
    {
        if (tapToWinSequence is { IsRunning: true })
            return;
        if (HandView.NumOfCardsInHand == 1)
            PlayTapToWinTweenAnim();
        else
            Hint(ErrorsConsts.DiscardToEndTurn);
    }

    /// <summary>The hint fades away also when its sequence is cancelled.</summary>
    public virtual void PlayTapToWinTweenAnim()
    {
        if (tapToWinTooltip is not { } hint)
            return;
        hint.CancelTweens();
        tapToWinSequence = this.Sequence(show => show.Append(hint.PopTo(1, TapToWinFadeTime)).Delay(TapToWinTime))
            .WhenEnded(_ => hint.PopTo(0, TapToWinFadeTime));
    }

    public void ResetTapToWinElements()
    {
        tapToWinSequence?.Cancel();
        tapToWinTooltip?.PopAway();
    }
}
