using Engine;

namespace common;

/// <summary>An action that runs when the fill reaches a share of the bar, from 0 to 1.</summary>
public readonly record struct ProgressPoint(float Point, Action? Action);

/// <summary>A bar that fills from one progress point to the next, in one sequence.</summary>
[Element]
public abstract class SegmentedProgressBar : Component
{
    /// <summary>The smallest share at which a run ends.</summary>
    public float minimumFill = .05f;

    /// <summary>The sequence of the last run; finishing it skips to the end.</summary>
    public Sequence? FillSequence { get; set; }

    /// <summary>Used in the given order.</summary>
    protected IReadOnlyList<ProgressPoint> actionAtProgressPointList { get; private set; } = [];

    protected void SetProgressPoints(IReadOnlyList<ProgressPoint>? points)
    {
        // The actions of a run belong to the list with which it began.
        FinishRun();
        actionAtProgressPointList = points ?? [];
    }

    /// <summary>Finishes the previous run, which would otherwise repeat the actions of the new one, and plays the new one after the delay.</summary>
    protected void StartRun(float delay, Action<Sequence> build, Action? onDone)
    {
        FinishRun();
        FillSequence = this.Sequence(sequence => build(sequence.Delay(Math.Max(0, delay))));
        if (onDone != null)
            FillSequence.Then(onDone);
    }

    private void FinishRun()
    {
        // The end of one run may start the next.
        while (FillSequence is { IsRunning: true })
            FillSequence.Finish();
    }
}
