using System.Collections;
using common.utils;
using Engine;
using rummy.utils;

namespace cardGames.views;

/// <summary>A challenge's bar together with its count, such as "2/3".</summary>
public readonly record struct ChallengeBar(ProgressBar Bar, Text Text)
{
    private const int SoundOfProgress = 0;
    private const int SoundOfGoal = 1;

    /// <summary>Progress beyond the goal shows as the goal.</summary>
    public void Show(int progress, int goal)
    {
        Bar.Amount = Share(progress, goal);
        Write(Math.Min(progress, goal), goal);
    }

    /// <summary>A routine that fills the bar and counts up, and is heard at the beginning and at the goal. It jumps to a progress that is not higher than the old one.</summary>
    /// <param name="isSeen">The bar waits for it; null if nothing but the scene's curtain can hide it.</param>
    public IEnumerator Fill(int from, int to, int goal, float barsPerSecond, Action? done, Func<bool>? isSeen = null)
    {
        Show(from, goal);
        yield return AsyncSceneLoader.UntilSceneIsSeen;
        if (isSeen != null)
            yield return Wait.Until(isSeen);
        var written = Math.Min(from, goal);
        var target = Share(to, goal);
        if (Bar.Amount < target)
        {
            CardGamesSoundsController.Instance.PlayMissionSFX(SoundOfProgress);
            // Below this nobody would see the bar move.
            Bar.Amount = Math.Clamp(Bar.Least, Bar.Amount, target);
        }
        while (Bar.Amount < target)
        {
            yield return null;
            Bar.Amount = Math.Min(target, Bar.Amount + barsPerSecond * (float)Bar.Host.Time.GameStep);
            if (Bar.Amount * goal <= written + 1)
                continue;
            written = (int)(Bar.Amount * goal);
            Write(written, goal);
        }
        Show(to, goal);
        if (from < goal && to >= goal)
            CardGamesSoundsController.Instance.PlayMissionSFX(SoundOfGoal);
        done?.Invoke();
    }

    public void Write(int progress, int goal) => Text.Content = $"{FormatUtils.FormatBuyIn(progress)}/{FormatUtils.FormatBuyIn(goal)}";

    private static float Share(int progress, int goal) => Math.Clamp((float)progress / Math.Max(1, goal), 0, 1);
}
