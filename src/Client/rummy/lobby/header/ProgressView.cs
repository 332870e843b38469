using System.Collections;
using cardGames.models;
using cardGames.views;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The header's experience bar, with the player's name and level.</summary>
[Element]
public class ProgressView : Component, IProgressView
{
    private const double StepTime = .02;

    private Routine? filling;
    private Action<bool>? m_done_progress;

    /// <summary>Seconds for a fill from empty to full.</summary>
    public float TOTAL_FILL_TIME = 2;

    public Text m_progress_text = null!;
    public Text m_name_text = null!;
    public Text m_level_text = null!;
    public ProgressBar m_fill = null!;

    public Node Xp_object => m_fill.Node;

    /// <summary>The level that the bar names.</summary>
    protected int ShownLevel { get; private set; }

    /// <summary>Where the player stood before the match.</summary>
    protected virtual (long Xp, long Threshold, long Level) Before =>
        (LobbyController.Instance.OldXP, LobbyController.Instance.OldThreshold, LobbyController.Instance.OldLevel);

    private static User Player => ModelManager.Instance.GetUser()!;

    public static string FormatProgress(double value) => $"{value:F1}%";

    public void ShowInitialData() => ShowInitialData(Player);

    public void ShowInitialData(User user) => ShowInitialData(user.GetXPInLevel(), user.GetLevelTotalXP(), user.GetLevel());

    public void ShowInitialData(long xp, long total, int level)
    {
        ShowLevel(level);
        ShowShare(ShareOf(xp, total));
        if (xp == 0 && total == 0)
            m_progress_text.Content = "";
        ShowName(ModelManager.Instance.GetUser()?.Nickname);
    }

    public void ShowName(string? nickname) => m_name_text.WriteName(nickname);

    public void StartProgressAnimation() => StartProgressAnimation(ff_animation: false, null);

    public void StartProgressAnimation(float delay) => Delay(delay, StartProgressAnimation);

    /// <summary>Fills the bar from where the player stood before the match to where he stands now, through a level-up if there was one.</summary>
    /// <param name="ff_animation">Jumps to the end. The callback of a fill that this cuts short is dropped.</param>
    /// <param name="done_progress">Gets true if the bar has passed a level.</param>
    public void StartProgressAnimation(bool ff_animation, Action<bool>? done_progress)
    {
        filling?.Stop();
        m_done_progress = done_progress;
        // No routine runs on a hidden node, and the caller must hear of the end all the same.
        if (ff_animation || !Node.IsActive)
            Finish(leveledUp: false);
        else
            filling = Run(FillToPresent());
    }

    protected virtual string Write(double percent) => FormatProgress(percent);

    /// <param name="gain">The share of the bar that is added.</param>
    protected virtual void OnFillStarts(float gain) { }

    protected virtual void OnLevelPassed() { }

    /// <summary>Seconds between the end of the last fill and the report.</summary>
    protected virtual double RestAfter(double lastFillTime) => 0;

    private static float ShareOf(long xp, long total) => total > 0 ? (float)((double)xp / total) : 0;

    private IEnumerator FillToPresent()
    {
        var before = Before;
        var leveledUp = before.Level != Player.GetLevel();
        var threshold = leveledUp && before.Threshold != 0 ? before.Threshold : Player.GetLevelTotalXP();
        var from = ShareOf(before.Xp, threshold);
        if (leveledUp)
        {
            foreach (var wait in Fill(from, 1))
                yield return wait;
            ShowLevel(Player.GetLevel());
            ShowShare(0);
            OnLevelPassed();
            from = 0;
        }
        var start = Host.Time.Real;
        foreach (var wait in Fill(from, ShareOf(Player.GetXPInLevel(), Player.GetLevelTotalXP())))
            yield return wait;
        if (RestAfter(Host.Time.Real - start) is > 0 and var rest)
            yield return Wait.Seconds(rest, Clock.Real);
        Finish(leveledUp);
    }

    // The bar moves from where it is. Only the number begins at the given share.
    private IEnumerable<Wait> Fill(float from, float to)
    {
        OnFillStarts(to - from);
        var start = Host.Time.Real;
        var barFrom = m_fill.Amount;
        var duration = TOTAL_FILL_TIME * (to - barFrom);
        while (Host.Time.Real - start < duration)
        {
            var done = (float)((Host.Time.Real - start) / duration);
            m_progress_text.Content = Write(100 * float.Lerp(from, to, done));
            m_fill.Amount = float.Lerp(barFrom, to, done);
            yield return Wait.Seconds(StepTime, Clock.Real);
        }
    }

    private void Finish(bool leveledUp)
    {
        ShowInitialData();
        var done = m_done_progress;
        m_done_progress = null;
        Host.Raise(done, leveledUp);
    }

    private void ShowShare(float share)
    {
        m_fill.Amount = share;
        m_progress_text.Content = Write(100 * share);
    }

    private void ShowLevel(int level)
    {
        ShownLevel = level;
        m_level_text.Content = level == 0 ? "" : $"LVL <b>{level}</b>";
    }
}
