using cardGames;
using rummy;

namespace common;

/// <summary>Places its chests at equal distances by their order, so each stretch between two chests has a scale of its own.</summary>
public sealed class StaticPlacementProgressBar : GenericProgressBar
{
    protected override List<ProgressBarCheckpoint> InstantiateCheckpointObjects(IReadOnlyList<ProgressBarCheckpoint> newCheckpoints, bool deleteAllExistingCheckpoints)
    {
        if (deleteAllExistingCheckpoints)
            ClearAllCheckpoints();
        var count = newCheckpoints.Count;
        var placed = new List<ProgressBarCheckpoint>();
        foreach (var given in newCheckpoints.OrderBy(checkpoint => checkpoint.progressBarValue))
        {
            var place = (given.orderID + 1) % count;
            var location = (float)(place == 0 ? count : place) / count;
            var checkpoint = WithMarker(given with { normalizedProgressBarLocation = location }, location);
            checkpoint.checkpointGo!.Get<RummyTopicalV2Chest>()?.Initialize(checkpoint);
            placed.Add(checkpoint);
        }
        return placed;
    }

    protected override bool IsReached(ProgressBarCheckpoint checkpoint, float share) => checkpoint.normalizedProgressBarLocation <= share + Tolerance;

    protected override void OnNewUpcomingCheckpoint(ProgressBarCheckpoint checkpoint) => NewTopicalsController.instance._upcomingProgressBarCheckpoint = checkpoint;

    /// <summary>Takes the amount as points, whatever the calculation type says.</summary>
    protected override float CalculateNewSliderValue(float fillAmount, CalculationType calculationType, BarFillingAction action)
    {
        if (Checkpoints.Count == 0)
            return base.CalculateNewSliderValue(fillAmount, calculationType, action);
        var points = ProgressionAfter(fillAmount, action);
        // Before the first chest lies the start of the bar, with 0 points.
        var previous = default(ProgressBarCheckpoint);
        foreach (var next in Checkpoints)
        {
            if (next.progressBarValue >= points)
                return Between(previous, next, points);
            previous = next;
        }
        return previous.normalizedProgressBarLocation;
    }

    private static float Between(ProgressBarCheckpoint previous, ProgressBarCheckpoint next, float points)
    {
        var stretch = next.progressBarValue - previous.progressBarValue;
        // The stretch before a free chest takes no points, so 0 points stand at that chest.
        var part = stretch == 0 ? 1 : (points - previous.progressBarValue) / stretch;
        return Math.Clamp(float.Lerp(previous.normalizedProgressBarLocation, next.normalizedProgressBarLocation, part), 0, 1);
    }
}
