using common.utils;

namespace common.models;

/// <param name="Duration">In days.</param>
public sealed record RemoveAds(int Duration = 0)
{
    public const int PERMANENT_DURATION = -1;

    /// <summary>How long it lasts, for players.</summary>
    public string DurationText => Duration == PERMANENT_DURATION ? "Lifetime" : DateUtils.FormatDurationLong(int.CreateSaturating(Duration * TimeSpan.SecondsPerDay));

    public static RemoveAds operator +(RemoveAds left, RemoveAds right) =>
        new(left.Duration == PERMANENT_DURATION || right.Duration == PERMANENT_DURATION ? PERMANENT_DURATION : left.Duration + right.Duration);

    /// <summary>One entry for all of them, or none.</summary>
    public static List<RemoveAds> Total(IReadOnlyCollection<RemoveAds> periods) => periods.Count == 0 ? [] : [periods.Aggregate((a, b) => a + b)];

    public override string ToString() => $"[RemoveAds: remove ads for {Duration} days]";
}
