using cardGames;
using common;
using common.utils;

namespace rummy.views;

/// <summary>What the footer's buttons show of the running timed event, read from its controller at one moment.</summary>
/// <param name="End">In seconds since 1970.</param>
/// <param name="Chest">The art of the next chest; null until it is loaded.</param>
public sealed record TimedEventState(long Points, long Target, long End, string ProgressText = "", int ChestsReady = 0, string? Chest = null)
{
    private const long CountdownSeconds = 8 * 3600;

    /// <summary>Null while no event runs.</summary>
    public static TimedEventState? Current
    {
        get
        {
            var events = NewTopicalsController.instance;
            if (events.CurrentlyActiveTopical is not { } topical)
                return null;
            var (points, target) = events.GetCurrentRelativeProgression(false);
            var ready = events.GetCheckpointsWithState(ProgressBarCheckpointState.ReadyToCollect).Count;
            return new(points, target, topical.currentlyActivePlan.EndData, events.GetCurrentProgressionText(true), ready, events.GetCurrentChestSprite());
        }
    }

    public float Fraction => Target == 0 ? 0 : (float)Points / Target;

    public long SecondsLeft => DateUtils.TotalSeconds(End);

    public bool EndsSoon => SecondsLeft < CountdownSeconds;
}
