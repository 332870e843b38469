using System.Numerics;
using common;
using Engine;

namespace cardGames.views;

/// <summary>The scale of a kavrels table: a segment for each threshold, with its multiplier above it, filled up to the gap in points.</summary>
public sealed class KavrelsProgressBar : SlidingMaskProgressBar
{
    /// <summary>Keeps rounding from showing one point too few.</summary>
    public const float Nudge = .00001f;

    private const double EdgeFade = .15;
    private const double TrailFade = .75;

    private readonly List<GoldKavrelView> kavrels = [];
    private Tween? trailFade;
    private bool isOnLastStretch;
    private bool fadeInEdge;

    /// <summary>The fill for whoever leads, and for whoever is behind.</summary>
    public Node progressBar = null!;
    public Node loseProgressBar = null!;
    public Node loseCounter = null!;
    public Visual trail = null!;
    public Visual edge = null!;
    public PointsGapCounterView pointsCounter = null!;

    /// <summary>Holds the dividers and badges, and nothing else: it is emptied at every set-up.</summary>
    public Node m_tooltipContainer = null!;
    public Template divider = null!;
    public Template badge = null!;

    /// <summary>How far the feet of the badges are above the middle of the bar.</summary>
    public float kavrel_yPosition = 30;
    public float kavrelScaleFactor = .85f;
    public float kavrelBaseScale = 1;
    public float edgeMaxVisibilityPosition = .99f;
    public int pointsGapToSlowBeforeThreshold = 5;

    /// <summary>A sound for each badge, that of the last badge first.</summary>
    public string[] targetSFX = [];

    /// <summary>A threshold is the end of its segment; the last segment also takes every larger gap.</summary>
    public static int GetSegmentIndex(int[] kavrelsThresholds, int pointsGap)
    {
        if (kavrelsThresholds.Length == 0)
            throw new ArgumentException("point gap is out of threshold, bad data probably");
        return pointsGap >= kavrelsThresholds[^1] ? kavrelsThresholds.Length - 1 : Array.FindIndex(kavrelsThresholds, threshold => pointsGap < threshold);
    }

    /// <summary>The share of the bar that a gap fills. All segments are equally wide.</summary>
    public static float GetProportionalEndValue(int[] kavrelsThresholds, int pointsGap)
    {
        if (pointsGap <= 0)
            return 0;
        if (pointsGap >= kavrelsThresholds[^1])
            return 1;
        var segment = GetSegmentIndex(kavrelsThresholds, pointsGap);
        var start = segment == 0 ? 0 : kavrelsThresholds[segment - 1];
        return (segment + (float)(pointsGap - start) / (kavrelsThresholds[segment] - start)) / kavrelsThresholds.Length;
    }

    /// <summary>Where the fill slows down because it will only just pass a threshold. The last threshold brings no new multiplier and doesn't count.</summary>
    public float GetSlowingPoint(int[] kavrelsThresholds, int pointsGap)
    {
        foreach (var threshold in kavrelsThresholds.SkipLast(1))
        {
            if (pointsGap >= threshold && pointsGap - threshold <= pointsGapToSlowBeforeThreshold)
                return GetProportionalEndValue(kavrelsThresholds, threshold - pointsGapToSlowBeforeThreshold);
        }
        return NeverSlow;
    }

    /// <summary>Starts from the template's state, whatever was shown before.</summary>
    /// <param name="animate">A winner's bar starts empty, with pale badges, and waits for <see cref="StartProgress"/>.</param>
    /// <param name="dividerTextOffSet">Upwards.</param>
    public void Init(bool playerWon, int[] kavrelsThresholds, float[] kavrelsMultipliers, int pointsGap, bool animate,
        float dividerTextScale = 1, float dividerTextOffSet = 0)
    {
        ResetData();
        var count = kavrelsThresholds.Length;
        var segment = GetSegmentIndex(kavrelsThresholds, pointsGap);
        var endValue = GetProportionalEndValue(kavrelsThresholds, pointsGap);
        var fills = playerWon && animate;
        fullWidth = Node.Width;
        for (var i = 1; i < count; i++)
            AddDivider(fullWidth * i / count, kavrelsThresholds[i - 1], dividerTextScale, dividerTextOffSet);
        var useSmallFont = GoldKavrelView.NeedsSmallFont(kavrelsMultipliers[^1]);
        for (var i = 0; i < count; i++)
        {
            var scale = MathF.Pow(kavrelScaleFactor, count - 1 - i) * kavrelBaseScale;
            AddBadge(fullWidth * (i + .5f) / count).Init(kavrelsMultipliers[i], scale, gold: playerWon, useSmallFont, startDisabled: fills || i != segment);
        }

        progressBar.Active = playerWon;
        loseProgressBar.Active = loseCounter.Active = !playerWon;
        trail.Opacity = 0;
        fadeInEdge = fills;
        edge.Opacity = fills || endValue + Nudge >= edgeMaxVisibilityPosition ? 0 : 1;
        if (fills)
            Setup(0, [.. Enumerable.Range(0, count).Select(i => new ProgressPoint((float)i / count, () => LightUp(i)))], GetSlowingPoint(kavrelsThresholds, pointsGap));
        else
            Setup(endValue + Nudge);

        pointsCounter.SetThresholds(kavrelsThresholds, overkill: kavrelsThresholds[^1] < pointsGap, target: endValue <= minimumFill ? pointsGap : -1, pointsGap);
        if (!fills)
            pointsCounter.UpdatePoints(endValue + Nudge);
    }

    /// <param name="fillTime">Seconds for one segment.</param>
    public void StartProgress(float endValue, float fillTime, float delay, float minFill, Action? onDone)
    {
        isOnLastStretch = false;
        StartProgress(endValue, pointsCounter.UpdatePoints, delay, minFill, fillTime, Ease.Linear, FadeInTrail, FadeOutTrail, Done);
        if (fadeInEdge)
            edge.FadeTo(1, EdgeFade, delay: delay);

        void Done()
        {
            trailFade?.Cancel();
            trail.Opacity = 0;
            onDone?.Invoke();
            if (endValue >= edgeMaxVisibilityPosition)
                edge.FadeTo(0, EdgeFade);
        }
    }

    public void ResetData()
    {
        FillSequence?.Cancel();
        kavrels.Clear();
        m_tooltipContainer.Children.ToArray().Each(child => child.DestroyNow());
    }

    private void AddDivider(float x, int threshold, float textScale, float textOffset)
    {
        var mark = divider.Open(m_tooltipContainer);
        mark.X = x;
        var label = mark.GetBelow<Text>()!;
        label.Content = $"{threshold}";
        label.Node.Scale = new(textScale);
        label.Node.Y -= textOffset;
    }

    private GoldKavrelView AddBadge(float x)
    {
        var kavrel = badge.Open<GoldKavrelView>(m_tooltipContainer);
        kavrel.Node.Position = new Vector2(x, -kavrel_yPosition);
        kavrels.Add(kavrel);
        return kavrel;
    }

    private void LightUp(int index)
    {
        kavrels[index].LightUp();
        if (targetSFX.ElementAtOrDefault(kavrels.Count - 1 - index) is { } sound)
            CardGamesSoundsController.Instance.PlayClip(sound);
        if (index > 0)
            kavrels[index - 1].DisableAnim();
    }

    /// <summary>In a fill of one segment the last stretch begins first, and the trail stays dark.</summary>
    private void FadeInTrail()
    {
        if (!isOnLastStretch)
            FadeTrail(1);
    }

    private void FadeOutTrail()
    {
        isOnLastStretch = true;
        FadeTrail(0);
    }

    private void FadeTrail(float opacity)
    {
        trailFade?.Cancel();
        trailFade = trail.FadeTo(opacity, TrailFade, Ease.Circ.In);
    }
}
