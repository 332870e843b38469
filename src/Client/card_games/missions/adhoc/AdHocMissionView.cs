using cardGames.models;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>What the popup and both banners of an ad-hoc mission share: the countdown to its end.</summary>
[Element]
public abstract class AdHocMissionView : Component
{
    private Routine? countdown;

    public Node? timerContainer;
    public Text timerText = null!;

    /// <summary>Replaces the countdown that is running.</summary>
    public void StartTimer(TimeSpan remaining)
    {
        timerText.Node.Active = true;
        RunCountdown(DateUtils.RunTimer72Format(remaining, timerText, prefix: "", OnTimeIsUp));
    }

    protected static string StageOf(Mission mission, int order) => $"{order}/{mission.GetNumChallenges()}";

    protected abstract void OnTimeIsUp();

    protected void RunCountdown(System.Collections.IEnumerator routine)
    {
        countdown?.Stop();
        countdown = Run(routine);
    }
}
