using common;
using Engine;
using rummy.views;

namespace cardGames.views;

/// <summary>Explains the first won kavrels match in three steps. Between the steps it shows nothing and lets all presses through.</summary>
public sealed class KavrelsEndGameFTUE : OverlayBase, IClick
{
    public const int CurrentStep = -1;
    public const int BarStep = 1;
    public const int PayoutStep = 2;

    private const double TimeToClose = .2;

    private Animator endGameAnimator = null!;
    private int currStep;
    private bool isStepOpen;
    private Engine.Timer? waiting;

    /// <summary>Each has a clip "Close".</summary>
    public Node[] steps = null!;
    public Group tapToContinueObject = null!;

    /// <summary>Each step closes after its entry of <see cref="tooltipTimes"/>, if no tap comes first.</summary>
    public bool autoClose = true;
    public float[] tooltipTimes = [];

    public override int Depth => Depths.Overlay + 2;

    public void Init(ModularEndGameOverlay endGameOverlay)
    {
        endGameAnimator = endGameOverlay.Animator;
        tapToContinueObject.Opacity = 0;
        endGameOverlay.DisableSkipButton();
    }

    /// <summary>The end screen's clip stands still while a step is open.</summary>
    public void OpenToolTip(int overrideStep)
    {
        CloseToolTip();
        if (overrideStep != CurrentStep)
            currStep = overrideStep;
        if (currStep < 0 || currStep >= steps.Length)
            return;
        isStepOpen = true;
        steps[currStep].Active = true;
        endGameAnimator.Speed = 0;
        waiting = autoClose ? Delay(tooltipTimes[currStep], CloseToolTip) : Delay(.8, ShowTapToContinue, Clock.Real);
    }

    /// <summary>Closes the step that is open, if there is one.</summary>
    public void CloseToolTip()
    {
        if (!isStepOpen)
            return;
        isStepOpen = false;
        waiting?.Cancel();
        var step = steps[currStep++];
        step.Get<Animator>()!.Play("Close");
        tapToContinueObject.FadeTo(0, .075);
        Delay(TimeToClose, () => AfterClosing(step), Clock.Real);
    }

    public void ShowTapToContinue() => tapToContinueObject.FadeTo(1, .2);

    public override void OnBackButtonClicked() => CloseToolTip();

    void IClick.OnPointerClick(PointerEvent e) => CloseToolTip();

    private void AfterClosing(Node step)
    {
        step.Active = false;
        if (isStepOpen)
            return;
        endGameAnimator.Speed = 1;
        if (currStep >= steps.Length)
            m_manager?.HideOverlay(this);
    }
}
