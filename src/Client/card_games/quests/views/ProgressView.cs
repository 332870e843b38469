using System.Collections;
using common.utils;
using Engine;

namespace cardGames.quests.views;

/// <summary>The progress bar of the quests' screens. Its parts are found by their names, and only the bar itself must be there.</summary>
[Element]
public sealed class ProgressView : Component
{
    private const double SecondsBeforeFilling = 3;
    private const float FillPerStep = .1f;

    /// <param name="StartValue">Where the bar begins.</param>
    /// <param name="TargetValue">What is reached.</param>
    /// <param name="TotalValue">Where the bar is full.</param>
    public readonly record struct ProgressData(long StartValue, long TargetValue, long TotalValue);

    private Text? m_progress_text;
    private ProgressBar? bar;
    private Node? m_current_stage;
    private Node? m_inactive;
    private Node? m_fillingSFX;
    private Routine? filling;
    private Motion? growing;

    public ProgressBar ProgressBar_image
    {
        get
        {
            if (bar == null)
                InternalLink();
            return bar ?? throw new InvalidOperationException($"{Node} has no progress bar named 'ProgressBarFill'.");
        }
    }

    /// <summary>Finds the parts, also those that were added later.</summary>
    public void InternalLink()
    {
        m_progress_text = Node.Find("ProgressText")?.Get<Text>();
        bar = Node.Find("ProgressBarFill")?.Get<ProgressBar>();
        m_current_stage = Node.Find("CurrentStage");
        m_inactive = Node.Find("Inactive");
        m_fillingSFX = Node.Find("FillFX");
    }

    /// <summary>Shows a progress at once.</summary>
    public void SetProgressBar(ProgressData progressData)
    {
        Stop();
        var (start, target, total) = progressData;
        var fill = start == target ? 0 : start == total ? 1 : (float)(target - start) / (total - start);
        UpdateProgresBar(fill);
        WritePercent(fill);
    }

    /// <summary>Fills the bar step by step. It remembers how far it got, and begins there the next time.</summary>
    public void ProgressAnimation(ProgressData progressData, Action? done)
    {
        if (!Node.IsActive)
            return;
        Stop();
        filling = Run(StartProgressAnimation(progressData, done));
    }

    public void ResetProgressBar()
    {
        Stop();
        m_current_stage?.Active = false;
        m_fillingSFX?.Active = false;
        UpdateProgresBar(0);
    }

    /// <summary>Lets the bar grow, and shows the points reached and their total.</summary>
    /// <param name="animTime">The seconds for a full bar.</param>
    public void IncreaseProgress(long start_value, long target_value, long total_value, float animTime, Action? animDone)
    {
        Stop();
        var target = Math.Min(target_value, total_value);
        var from = ShareOf(Math.Min(start_value, target));
        var to = ShareOf(target);
        UpdateProgresBar(from);
        CardGamesSoundsController.Instance.MomentumBar(to >= 1);
        m_progress_text?.Content = $"{FormatUtils.FormatBalance(target)}/{FormatUtils.FormatBalance(total_value)}";
        growing = this.Animate(from, to, (to - from) * animTime, UpdateProgresBar, Ease.Linear).Then(() => animDone?.Invoke());

        float ShareOf(long value) => total_value == 0 ? 0 : (float)value / total_value;
    }

    public void UpdateProgresBar(float value) => ProgressBar_image.Amount = value;

    public void ShowCurrentStage(bool show)
    {
        m_inactive?.Active = !show;
        m_current_stage?.Active = show;
        m_fillingSFX?.Active = true;
    }

    public void StopFillingSFX() => m_fillingSFX?.Active = false;

    protected override void OnCreated() => InternalLink();

    private IEnumerator StartProgressAnimation(ProgressData data, Action? done)
    {
        m_inactive?.Active = false;
        m_current_stage?.Active = true;
        m_fillingSFX?.Active = true;
        var key = $"QuestLastFill_{data.StartValue}_{data.TargetValue}";
        var hasValues = data.StartValue != 0 || data.TargetValue != 0;
        var target = data.TotalValue == 0 ? 0 : (float)data.TargetValue / data.TotalValue;
        var fill = hasValues ? Host.Preferences.GetFloat(key) : 0;
        Show();
        if (!hasValues)
            m_progress_text?.Content = "";
        yield return Wait.Seconds(SecondsBeforeFilling, Clock.Real);
        while (fill < target)
        {
            fill += FillPerStep;
            Show();
            yield return null;
        }
        UpdateProgresBar(target);
        done?.Invoke();
        m_fillingSFX?.Active = false;
        Host.Preferences.SetFloat(key, fill);
        m_current_stage?.Active = false;

        // The last step may lead past the target, and the stored fill may lie there.
        void Show()
        {
            var shown = Math.Min(fill, target);
            UpdateProgresBar(shown);
            WritePercent(shown);
        }
    }

    private void WritePercent(float fill) => m_progress_text?.Content = $"{(int)(fill * 100)}%";

    private void Stop()
    {
        filling?.Stop();
        growing?.Cancel();
    }
}
