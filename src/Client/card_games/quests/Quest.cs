using common;
using common.models;

namespace cardGames.quests.models;

public enum QuestState { Active = 1, Complete = 2 }

/// <summary>A boost quest pays in bags during the matches.</summary>
public enum QuestVersion { Original, Boost, Unknown }

/// <summary>The first one is the quest being played.</summary>
public sealed record QuestsList(List<Quest> Quests);

/// <summary>A chain of stages, each with points to reach and a reward.</summary>
public sealed class Quest
{
    private readonly QuestStage beforeFirst = new() { CurrentStageNum = 1, TargetQuestPoints = 1 };

    public int QuestId { get; init; }

    public string QuestName { get; init; } = "";

    public QuestState State { get; set; }

    public QuestVersion QuestVersion { get; init; }

    /// <summary>In seconds since 1970, like the end.</summary>
    public long StartDate { get; init; }

    public long EndDate { get; init; }

    public int NumStages { get; init; }

    public List<QuestStage> Stages { get; init; } = [];

    /// <summary>The points of each stage.</summary>
    public List<long> StagesTargetDPs { get; init; } = [];

    /// <summary>The stage that is being played. A finished quest stays at its last one, and one without a stage stands before its first.</summary>
    public QuestStage CurrentStageData => Stages.ElementAtOrDefault(CurrStageIndex) ?? beforeFirst;

    /// <summary>From 0. The server may name a stage that the quest doesn't have, or none, which is -1.</summary>
    public int CurrStageIndex { get; set; }

    public List<CompletedQuestStage> CompletedStages { get; set; } = [];

    /// <summary>The stages that are done, and whose prizes have not been given yet.</summary>
    public int StagesToCollect => CompletedStages.Count(stage => stage.StageState == QuestStageState.Completed);

    public Momentum CurrentMomentumData { get; set; } = new();

    /// <summary>By it messages find the quest to which they belong.</summary>
    public int RewardId { get; init; }

    /// <summary>The tables that count.</summary>
    public TableFilterData? TableFilterData { get; init; }

    public List<int> TableIds { get; init; } = [];

    /// <summary>The tables that count for a boost quest, and what they pay.</summary>
    public List<QuestLobbyDefilterData> QuestBoostDefilterList { get; init; } = [];

    /// <summary>The bundle with a boost quest's icons.</summary>
    public string? QuestBoostAssetBundle { get; init; }

    /// <summary>The ground for the quest's own table.</summary>
    public string? QuestDynamicTableGraphicLink { get; init; } = "";

    /// <summary>Goes on to where a match has brought the player. The stages that he has passed are full.</summary>
    public void MoveTo(StageData reached)
    {
        CurrStageIndex = reached.CurrStageNumber - 1;
        Stages.Take(CurrStageIndex).Each(passed => passed.CurrentQuestPoints = passed.TargetQuestPoints);
        var stage = CurrentStageData;
        stage.StartQuestPoints = reached.StartQuestPosint;
        stage.CurrentQuestPoints = reached.CurrQuestPosint;
        stage.TargetQuestPoints = reached.TargetQuestPosint;
    }
}

public sealed record QuestLobbyDefilterData(TableFilterData TableFilterData, BagData BagData);

public sealed record BagData(int BagId, int BagQuantity);
