using common.ims.model;
using Engine;

namespace cardGames.models;

/// <summary>What a match or a purchase has changed in the player's missions.</summary>
public sealed record MissionEndGameExtraData(List<ChallengeEndGameData> ChallengeEndGameDataList)
{
    /// <summary>In seconds of real time. The balance of the same answer may lack the prizes' coins; any that has come since has them.</summary>
    public double ArrivedAt { get; } = Host.Current.Time.Real;
}

public sealed record ChallengeEndGameData(
    string? MissionId,
    Mission.MissionTypes MissionType,
    MissionController.MissionStatus MissionStatus,
    int ChallengeOrder,
    int ChallengeProgress,
    MissionController.ChallengeStatus ChallengeStatus,
    IMSGoodsList Goodslist);

/// <summary>The reward of a challenge that the player has claimed.</summary>
public sealed record ChallengeGoodsData(IMSGoodsList ImsGoodsList, int ChallengeIndex);
