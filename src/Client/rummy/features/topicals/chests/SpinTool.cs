using System.Collections;
using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.views.popups;

namespace rummy.views;

/// <summary>
/// A wheel with a segment for each kind of chest. It turns freely and then stops on the next chest, which the server has chosen before.
/// Its angles count against the clock.
/// </summary>
[Element]
public sealed class SpinTool : Component
{
    private const double TimeToSpin = 15;
    private const double LoopSoundDelay = .6;
    private const double ResetDelay = .3;

    /// <summary>The wheel may stop when it is this close to its target, in degrees.</summary>
    private const float StopWindow = 5;

    private float targetIndexRotation;
    private double elapsedTime;
    private Curve? curve;
    private bool hasWheelSpinned;
    private bool isEndSoundPlaying;
    private int resultIndex;
    private Node? openedChest;

    public int indexAmount = 5;

    /// <summary>The speed over time while the wheel begins to turn, while it turns freely, and its way to the target when it stops.</summary>
    public Curve startCurve = null!;
    public Curve emptyCurve = null!;
    public Curve stopCurve = null!;

    /// <summary>Degrees in a second.</summary>
    public float rotationSpeed;
    public float startDuration;
    public float freespinDuration;
    public float stopDuration;
    public float afterSpinDelay = .5f;
    public Node innerWheel = null!;

    /// <summary>Doesn't keep the pointer from what lies behind while the wheel turns.</summary>
    public Group leftPanel = null!;
    public Node inactiveHolder = null!;
    public Node activeHolder = null!;
    public Button spinButton = null!;
    public Node returnButton = null!;

    /// <summary>Runs when the wheel stands on the new chest. Those of earlier openings run too.</summary>
    public event Action? onSpinDone;

    /// <summary>True from a successful claim until the wheel turns: a new chest waits to be revealed.</summary>
    public bool isSpinAvailable { get; set; }

    public bool isSpining { get; private set; }

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private RummyTopicalsPopup Popup => Node.GetAbove<RummyTopicalsPopup>()!;

    /// <summary>From 0 up to 360.</summary>
    private float Angle
    {
        get => (360 - innerWheel.Turn % 360) % 360;
        set => innerWheel.Turn = -value;
    }

    private bool IsAtTarget
    {
        get
        {
            var distance = (Angle - targetIndexRotation + 360) % 360;
            return distance is < StopWindow or >= 360 - StopWindow;
        }
    }

    public void Init(Action onSpinDone)
    {
        this.onSpinDone += onSpinDone;
        resultIndex = ModelManager.Instance.ActiveTopical?.ActiveLootBox?.ID ?? resultIndex;
        openedChest = ChestOf(ResultAdjuster(resultIndex));
        Angle = 0;
        ResetWheel();
        activeHolder.Active = spinButton.Reacts = isSpinAvailable;
        inactiveHolder.Active = !isSpinAvailable;
        if (!isSpinAvailable)
            return;
        returnButton.Active = false;
        Run(SpinByItself());
    }

    public void OnClick()
    {
        leftPanel.Blocks = spinButton.Reacts = false;
        isSpining = hasWheelSpinned = true;
        Spin(resultIndex);
        Sounds.PlayTopicalWheelStart();
        InvokingUtils.InvokeInSeconds((float)LoopSoundDelay, () =>
        {
            if (isSpining)
                Sounds.PlayTopicalWheelLoop(true);
        }, host: this);
        isEndSoundPlaying = true;
        isSpinAvailable = false;
        Popup.RefreshLootBox();
    }

    /// <param name="id">The kind of the new chest.</param>
    public void Spin(int id)
    {
        var segment = ResultAdjuster(id);
        if (segment >= indexAmount)
        {
            LoggerController.Warning("Topical Pop Up Wheel Index out of range");
            return;
        }
        targetIndexRotation = 360 / indexAmount * segment;
        curve = startCurve;
    }

    public void ResetWheel()
    {
        StopRoutines();
        Sounds.StopTopicalWheelLoop();
        curve = null;
        isSpining = hasWheelSpinned = false;
        elapsedTime = 0;
        InvokingUtils.InvokeInSeconds((float)ResetDelay, () => Tell(openedChest, "Reset", instead: "SpinEnd"), host: this);
    }

    /// <summary>Returns the segment of a kind of chest, counted clockwise from the top.</summary>
    public int ResultAdjuster(int id) => id switch
    {
        2 => 2,
        3 => 1,
        4 => 4,
        5 => 3,
        _ => 0,
    };

    /// <summary>Goes through a long step in slices, in none of which the wheel can pass its target unseen.</summary>
    protected override void OnUpdate()
    {
        var slice = StopWindow / Math.Max(1, Math.Abs(rotationSpeed));
        for (var left = Host.Time.GameStep; left > 0 && curve != null; left -= slice)
            Advance(Math.Min(left, slice));
    }

    /// <summary>The popup can go away while the wheel turns.</summary>
    protected override void OnDisabled()
    {
        if (isSpining)
            Singles.Find<RummySoundsController>()?.StopTopicalWheelLoop();
    }

    private void Advance(double seconds)
    {
        elapsedTime += seconds;
        var value = curve!.At((float)elapsedTime);
        if (curve == stopCurve)
        {
            Angle = targetIndexRotation - 360 * value;
            if (elapsedTime > stopDuration)
                End();
            return;
        }
        innerWheel.Turn -= (float)(rotationSpeed * seconds * value);
        if (curve == startCurve && elapsedTime >= startDuration)
            Begin(emptyCurve);
        else if (curve == emptyCurve && elapsedTime > freespinDuration && IsAtTarget)
            BeginToStop();
    }

    private void Begin(Curve next)
    {
        curve = next;
        elapsedTime = 0;
    }

    private void BeginToStop()
    {
        isSpining = false;
        Begin(stopCurve);
        if (!isEndSoundPlaying)
            return;
        isEndSoundPlaying = false;
        Sounds.StopTopicalWheelLoop();
        Sounds.PlayTopicalWheelStop();
    }

    private void End()
    {
        curve = null;
        Sounds.PlayTopicalWheelPrize();
        openedChest ??= ChestOf(ResultAdjuster(resultIndex));
        Tell(openedChest, "SpinEnd", instead: "Reset");
        Popup.Animator.SetTrigger("SpinDone");
        returnButton.Active = true;
        leftPanel.Blocks = false;
        InvokingUtils.InvokeInSeconds(afterSpinDelay, () => Host.Raise(onSpinDone), host: this);
    }

    private IEnumerator SpinByItself()
    {
        yield return Wait.Seconds(TimeToSpin);
        if (!hasWheelSpinned && isSpinAvailable && innerWheel.IsActive)
            OnClick();
    }

    private Node? ChestOf(int segment) => innerWheel.Find($"Index {segment + 1}");

    private static void Tell(Node? chest, string trigger, string instead)
    {
        if (chest?.Get<Animator>() is not { } animator)
            return;
        animator.ClearTrigger(instead);
        animator.SetTrigger(trigger);
    }
}
