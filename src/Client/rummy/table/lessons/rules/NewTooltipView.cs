using System.Collections;
using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Times one tooltip. A template's clip plays up to <see cref="WaitTime"/>, stands still while the tooltip lives, and then plays its rest.</summary>
[Element]
public sealed class NewTooltipView : Component
{
    private const double ShowDelay = 1;

    private Animator? animator;
    private Routine? subroutine;
    private bool isHiding;

    public event Action? ShowActionDelegate;

    /// <summary>Raised with what is to run when the tooltip has shrunk away.</summary>
    public event Action<Action>? HideActionDelegate;

    /// <summary>Raised with the tooltip's node, last of all.</summary>
    public event Action<Node>? Destroer;

    /// <summary>Raised when the tooltip has been shown.</summary>
    public event Action? NextStepExecute;

    /// <summary>Seconds; with 0 or less it stays until it is hidden.</summary>
    public float LiveTime { get; set; }

    public float WaitTime { get; set; }

    /// <summary>The seconds of the clip's closing part.</summary>
    public float EndTime { get; set; }

    public List<NewTooltipView> frames { get; } = [];

    public bool isShow { get; private set; }

    public bool IsPrefab
    {
        get;
        set
        {
            field = value;
            animator = Node.Get<Animator>();
            Node.Active = false;
        }
    }

    public void Show()
    {
        isShow = true;
        if (IsPrefab)
            Node.Active = true;
        else
            Host.Raise(ShowActionDelegate);
        Run(Live());
    }

    public void ExecutableShow()
    {
        Node.Active = true;
        animator?.Speed = 0;
        subroutine = Run(ShowLater());
    }

    /// <summary>If a delayed show is pending, drops it and runs the action.</summary>
    public void StopExecutionIfNeed(Action action)
    {
        if (subroutine is not { IsRunning: true })
            return;
        subroutine.Stop();
        action();
    }

    /// <summary>Hands the vector to the action at the end of the frame.</summary>
    public void ResetPosition(float x, float y, float z, Action<Vector3> action) => Run(AtEndOfStep(() => action(new(x, y, z))));

    public void Hide()
    {
        if (isHiding)
            return;
        isHiding = IsPrefab || HideActionDelegate != null;
        if (IsPrefab)
            Run(PlayToEnd());
        else
            HideActionDelegate?.Invoke(Complete);
    }

    /// <summary>A tap on the tooltip: it closes now.</summary>
    public void TupToContinue()
    {
        if (isHiding)
            return;
        StopRoutines();
        if (animator?.State is { } clip)
            animator.Play(clip, from: WaitTime);
        Hide();
    }

    private static IEnumerator AtEndOfStep(Action action)
    {
        yield return Wait.EndOfStep;
        action();
    }

    private IEnumerator ShowLater()
    {
        yield return Wait.Seconds(ShowDelay, Clock.Real);
        Show();
    }

    private IEnumerator Live()
    {
        if (IsPrefab)
        {
            animator?.Speed = 1;
            yield return Wait.Seconds(WaitTime, Clock.Real);
            animator?.Speed = 0;
        }
        if (LiveTime <= 0)
            yield break;
        yield return Wait.Seconds(LiveTime, IsPrefab ? Clock.Real : Clock.Game);
        Hide();
    }

    private IEnumerator PlayToEnd()
    {
        animator?.Speed = 1;
        yield return Wait.Seconds(EndTime, Clock.Real);
        Node.Active = false;
        Complete();
    }

    private void Complete()
    {
        Host.Raise(NextStepExecute);
        Host.Raise(Destroer, Node);
    }
}
