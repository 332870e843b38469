using Engine;

namespace common;

/// <summary>Widens a mask over its fill, one segment for each progress point, and can slow down before a chosen place.</summary>
public class SlidingMaskProgressBar : SegmentedProgressBar
{
    public const float NeverSlow = -1;

    /// <summary>Keeps rounding from leaving the fill just short of a point that it is meant to reach.</summary>
    private const float Nudge = .00001f;

    private float slowAtPoint = NeverSlow;

    /// <summary>The share that was last reported. It outlasts runs and set-ups: later runs skip the points up to it.</summary>
    private float currentfill;

    public Node sliderMask = null!;
    public float emptyWidth;
    public float fullWidth;
    public float defaultSegmentFillTime = 1.1f;
    public float slowFillTime = .75f;

    public virtual void Setup(float initialValue, IReadOnlyList<ProgressPoint>? actionsAtProgressPoints = null, float slowAtPoint = NeverSlow)
    {
        SetProgressPoints(actionsAtProgressPoints);
        this.slowAtPoint = slowAtPoint;
        sliderMask.Width = WidthAt(initialValue + Nudge);
    }

    /// <param name="onUpdate">Gets the filled share while the bar moves, but never more than <paramref name="endValue"/>.</param>
    /// <param name="segmentFillTime">Seconds; 0 for the default.</param>
    /// <param name="endEase">The ease of the last stretch; null for linear.</param>
    public virtual void StartProgress(float endValue, Action<float>? onUpdate = null, float delay = 0, float minFill = 0, float segmentFillTime = 0,
        Ease? endEase = null, Action? OnPassingMinFill = null, Action? OnLastSegmentStart = null, Action? onDone = null)
    {
        minFill = Math.Max(minimumFill, minFill);
        endValue += Nudge;
        var target = Math.Max(endValue, minFill);
        var segmentTime = segmentFillTime == 0 ? defaultSegmentFillTime : segmentFillTime;
        StartRun(delay, Build, onDone);

        void Build(Sequence sequence)
        {
            var start = sequence.Length;
            var handled = 0;
            var previous = 0f;
            foreach (var (point, action) in actionAtProgressPointList.TakeWhile(each => each.Point <= target))
            {
                if (point == 0)
                {
                    sequence.Call(start, () => action?.Invoke());
                }
                else if (previous < slowAtPoint && slowAtPoint <= point)
                {
                    sequence.Append(Widen(slowAtPoint, segmentTime * SegmentsTo(slowAtPoint, handled)));
                    sequence.Append(Widen(point, slowFillTime)).Call(() => action?.Invoke());
                }
                else if (point > currentfill)
                {
                    sequence.Append(Widen(point, segmentTime)).Call(() => action?.Invoke());
                }
                previous = point;
                handled++;
            }
            sequence.Call(() => OnLastSegmentStart?.Invoke()).Append(Widen(target, segmentTime * SegmentsTo(target, handled), endEase));
            if (minFill < endValue && actionAtProgressPointList.Count > 0)
                sequence.Call(start + minFill * segmentTime, () => OnPassingMinFill?.Invoke());
        }

        Tween Widen(float share, float seconds, Ease? ease = null) => this.Animate(() => sliderMask.Width, Show, WidthAt(share), seconds, ease ?? Ease.Linear);

        void Show(float width)
        {
            sliderMask.Width = width;
            if (onUpdate == null)
                return;
            currentfill = width / fullWidth;
            onUpdate(Math.Min(currentfill, endValue));
        }
    }

    public virtual void Reset()
    {
        SetProgressPoints(null);
        sliderMask.Width = WidthAt(0);
    }

    private float WidthAt(float share) => float.Lerp(emptyWidth, fullWidth, Math.Clamp(share, 0, 1));

    /// <summary>The way from the last handled point to a share, in segments. It assumes a first point at 0, and is one segment longer without it.</summary>
    private float SegmentsTo(float share, int handledPoints) =>
        actionAtProgressPointList.Count == 0 ? 0 : share * actionAtProgressPointList.Count - (handledPoints - 1);
}
