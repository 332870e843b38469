using Engine;

namespace cardGames.views;

/// <summary>The number that travels with the end of the kavrels bar's fill.</summary>
[Element]
public sealed class PointsGapCounterView : Component
{
    private int[] thresholds = [];
    private float? width;
    private int target;
    private int? overkillGap;

    public Text text = null!;
    public float extendedWidthFactor = 1.25f;
    public int lengthToExtend = 4;

    /// <param name="overkill">The gap lies beyond the last threshold; a full bar then shows <paramref name="overkillValue"/>.</param>
    /// <param name="target">Is shown all along if it is 1 or more: within the bar's least fill, the place would overstate the gap.</param>
    public void SetThresholds(int[] thresholds, bool overkill, int target, int overkillValue)
    {
        this.thresholds = thresholds;
        this.target = target;
        overkillGap = overkill ? overkillValue : null;
        Node.Width = width ??= Node.Width;
        text.Content = "0";
    }

    public void UpdatePoints(float progress)
    {
        var points = target >= 1 ? target : GetProportionalPointsAtValue(progress);
        if (overkillGap is { } gap && points >= thresholds[^1])
            points = gap;
        text.Content = $"{points}";
        if (text.Content.Length >= lengthToExtend)
            ExtendWidth();
    }

    public int GetProportionalPointsAtValue(float progress)
    {
        if (thresholds.Length == 0)
            throw new InvalidOperationException("bad parameters passed to find proportional points at progress value");
        var segments = Math.Clamp(progress, 0, 1) * thresholds.Length;
        var segment = Math.Min((int)segments, thresholds.Length - 1);
        return (int)float.Lerp(segment == 0 ? 0 : thresholds[segment - 1], thresholds[segment], segments - segment);
    }

    public void ExtendWidth() => Node.Width = (width ??= Node.Width) * extendedWidthFactor;
}
