using common.ims.model;
using common.utils;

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

    /// <summary>For a panel that goes on showing how far the player had come.</summary>
    public QuestStage Copy() => (QuestStage)MemberwiseClone();
}

public enum QuestStageState { Completed, Awarded, Unknown }

public sealed record CompletedQuestStage(int StageId, int StageNumber, QuestStageState StageState);

/// <summary>Multiplies quest points for a while.</summary>
public sealed class Momentum
{
    private const double NoNextFactor = -1;

    public int CurrentMomentumStageNum { get; set; }

    public long StartMomentumQuestPoints { get; set; }

    public long CurrentMomentumQuestPoints { get; set; }

    public long TargetMomentumQuestPoints { get; set; }

    /// <summary>In seconds since 1970.</summary>
    public long EndDate { get; set; }

    public double Factor { get; set; }

    public double NextMomentumStageFactor { get; set; }

    public bool IsAtTop => Math.Round(NextMomentumStageFactor) == NoNextFactor;

    public bool HasLapsed => DateUtils.TotalSeconds(EndDate) < 1;

    /// <summary>Goes back to the first level if the time is up.</summary>
    public void ResetIfLapsed()
    {
        if (!HasLapsed)
            return;
        // Only the server knows what follows the first level. Its own records of a lapsed momentum say so.
        if (Factor != 1)
            NextMomentumStageFactor = 0;
        (Factor, CurrentMomentumQuestPoints, CurrentMomentumStageNum) = (1, 0, 1);
    }

    /// <summary>Prepares the replay of a match's end: the bar moves within a level, or fills the old one.</summary>
    public void LeadTo(Momentum end)
    {
        StartMomentumQuestPoints = CurrentMomentumStageNum;
        if (CurrentMomentumStageNum == end.CurrentMomentumStageNum)
            (CurrentMomentumQuestPoints, TargetMomentumQuestPoints) = (end.CurrentMomentumQuestPoints, end.TargetMomentumQuestPoints);
        else
            CurrentMomentumQuestPoints = TargetMomentumQuestPoints;
    }
}
