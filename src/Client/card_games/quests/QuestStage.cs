using common.ims.model;

namespace cardGames.quests.models;

public sealed class QuestStage
{
    /// <summary>From 1.</summary>
    public int CurrentStageNum { get; init; }

    public long StartQuestPoints { get; set; }

    public long CurrentQuestPoints { get; set; }

    public long TargetQuestPoints { get; set; }

    /// <summary>The whole reward. Its parts follow.</summary>
    public IMSGoodsList? ImsGoodsList { get; set; }

    public IMSGoodsList? MainImsGoodsList { get; set; }

    public IMSGoodsList? SecondaryImsGoodsList { get; set; }

    public List<long> UVSLevels { get; init; } = [];

    /// <summary>Rounded down, and at most 100.</summary>
    public int StageProgressPercent => StartQuestPoints >= TargetQuestPoints
        ? 100
        : Math.Min(100, (int)((float)(CurrentQuestPoints - StartQuestPoints) / (TargetQuestPoints - StartQuestPoints) * 100));
}

public enum QuestStageState { Completed, Awarded, Unknown }

public sealed record CompletedQuestStage(int StageId, int StageNumber, QuestStageState StageState);

/// <summary>Multiplies quest points for a while.</summary>
public sealed class Momentum
{
    public int CurrentMomentumStageNum { get; init; }

    public long StartMomentumQuestPoints { get; init; }

    public long CurrentMomentumQuestPoints { get; init; }

    public long TargetMomentumQuestPoints { get; init; }

    /// <summary>In seconds since 1970.</summary>
    public long EndDate { get; init; }

    public double Factor { get; init; }

    public double NextMomentumStageFactor { get; init; }
}
