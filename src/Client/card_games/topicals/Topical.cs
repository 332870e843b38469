using common.ims.model;
using common.models;

namespace cardGames.topicals.models;

/// <summary>A timed event whose points fill a bar and open chests.</summary>
public sealed class Topical
{
    public long TopicalPoints { get; set; }

    public long CurrentStageThreshold { get; set; }

    public LootBox? ActiveLootBox { get; set; }

    /// <summary>One for each kind of chest.</summary>
    public List<LootBox> PossibleLootBoxes { get; set; } = [];

    /// <summary>The rewards along the bar.</summary>
    public List<TopicalProgressCheckpoint> TopicalProgressPoints { get; set; } = [];

    public long TopicalProgressBarBalance { get; set; }
}

public sealed record TopicalProgressCheckpoint(int ID, int Threshold, TopicalProgressCheckpoint.CheckpointStatus Status, IMSGoodsList GoodsList)
{
    public enum CheckpointStatus { Awarded, Progress, Completed }
}
