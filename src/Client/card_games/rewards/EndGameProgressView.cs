using cardGames.models;
using rummy.views;

namespace cardGames.views;

/// <summary>
/// A variant of the header's experience bar for an end screen: it starts from the store's values of before the match, has a sound,
/// writes whole percentages at low levels and always takes its full time before it reports.
/// </summary>
public sealed class EndGameProgressView : ProgressView
{
    private const int FirstLevelWithDecimals = 21;

    private static ModelManager Store => ModelManager.Instance;

    protected override (long Xp, long Threshold, long Level) Before => (Store.GetOldXP(), Store.Old_threshold, Store.GetOldLevel());

    /// <summary>A bar is never shown as complete.</summary>
    public static string FormatProgress(double value, int level)
    {
        string Format(double percent) => level < FirstLevelWithDecimals ? $"{percent:F0}%" : $"{percent:F1}%";
        return Format(value) == Format(100) ? "99.9%" : Format(value);
    }

    public void StopFillAndShowEnd() => StartProgressAnimation(ff_animation: true, done_progress: null);

    protected override string Write(double percent) => FormatProgress(percent, ShownLevel);

    protected override void OnFillStarts(float gain)
    {
        if (gain > 0)
            CardGamesSoundsController.Instance.XPUpdate();
    }

    protected override void OnLevelPassed()
    {
        var player = Store.GetUser()!;
        m_progress_text.Content = "0%";
        Store.SetOldLevel(player.GetLevel());
        Store.SetOldXP(player.GetXPInLevel());
        Store.Old_threshold = player.GetLevelTotalXP();
    }

    protected override double RestAfter(double lastFillTime) => TOTAL_FILL_TIME - lastFillTime;
}
