using Engine;

namespace common;

/// <summary>Slides its fill sideways under a mask, and shares one fill time out over the progress points.</summary>
public class MaskedProgressBar : SegmentedProgressBar
{
    public Node fill = null!;

    /// <summary>Leave it at 0: progress is reported as the fill's position divided by the full one.</summary>
    public float empty_xPosition;

    public float full_xPosition;
    public float defaultFillTime = 5;

    public virtual void Setup(float initialValue, IReadOnlyList<ProgressPoint>? actionsAtProgressPoints = null)
    {
        SetProgressPoints(actionsAtProgressPoints);
        fill.X = PositionAt(initialValue);
    }

    /// <param name="fillTime">Seconds of the whole bar; 0 for the default.</param>
    /// <param name="endEase">The ease of the last stretch; null for linear.</param>
    public virtual void StartProgress(float endValue, Action<float>? onUpdate = null, float delay = 0, float minFill = 0, float fillTime = 0,
        Ease? endEase = null, Action? OnLastSegmentStart = null, Action? onDone = null)
    {
        var target = Math.Max(endValue, Math.Max(minimumFill, minFill));
        var time = fillTime == 0 ? defaultFillTime : fillTime;
        StartRun(delay, Build, onDone);

        void Build(Sequence sequence)
        {
            var start = sequence.Length;
            var count = actionAtProgressPointList.Count;
            foreach (var (point, action) in actionAtProgressPointList.TakeWhile(each => each.Point <= target))
            {
                if (point == 0)
                    sequence.Call(start, () => action?.Invoke());
                else
                    sequence.Append(Slide(point, time / count)).Call(() => action?.Invoke());
            }
            sequence.Call(() => OnLastSegmentStart?.Invoke()).Append(Slide(target, time / Math.Max(1, count - 1), endEase));
        }

        Tween Slide(float share, float seconds, Ease? ease = null) => this.Animate(() => fill.X, Show, PositionAt(share), seconds, ease ?? Ease.Linear);

        void Show(float x)
        {
            fill.X = x;
            onUpdate?.Invoke(x / full_xPosition);
        }
    }

    private float PositionAt(float share) => float.Lerp(empty_xPosition, full_xPosition, Math.Clamp(share, 0, 1));
}
