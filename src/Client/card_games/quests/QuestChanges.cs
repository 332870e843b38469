using common.ims.model;
using common.models;

namespace cardGames.quests.models;

/// <summary>What a match has brought for the quest. Without a quest its id is 0 and the rest is empty.</summary>
public sealed class EndGameQuestData
{
    public int QuestID { get; init; }

    public int CoinsDelta { get; init; }

    public CoinBalance NewBalance { get; init; }

    public QuestState State { get; init; }

    public string? Status { get; init; }

    public StageData? StageData { get; init; }

    public Momentum? Momentum { get; init; }

    public List<CompletedQuestStage> CompletedStages { get; init; } = [];

    public IMSGoodsList? IMSGoodsList { get; init; }

    /// <summary>The end screen has shown the prize of the passed stage. Otherwise the lobby does.</summary>
    public bool IsPrizeSeen { get; set; }
}

public sealed record StageData(long CurrQuestPosint, long StartQuestPosint, long TargetQuestPosint, int CurrStageNumber);

/// <summary>What a boost quest gives at a turn of the match.</summary>
public sealed record QuestBoostAward(int QuestId, int TurnNumber, int BagId, int BagsCount, int DicePoints, float Momentum);
