using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.models;

namespace cardGames.comm;

public delegate void CommandCompleted(bool success);

public delegate void GetTableDataCompleted(bool success, SingleMatch? match);

public delegate void ArenaBuyInCompleted(bool success, int stage, long balance);

/// <param name="xpOfLevel">All the experience that the level takes.</param>
public delegate void OtherUserStatsCompleted(bool success, UserStats? stats, long xp, int level, long xpOfLevel, long balance);

public delegate void UserStatsCompleted(bool success, UserStats? stats);
public delegate void BuyItemCompleted(bool success, string itemId, long balance);

/// <param name="nextMissionDate">None when the server doesn't tell it.</param>
public delegate void GetChallengesCompleted(bool success, DateTime? nextMissionDate);

public delegate void ChallengeClaimComplete(bool success, CoinBalance balance, ChallengeGoodsData[]? prizes);

/// <summary>For all prizes that come in one piece: of missions, contests, bonuses and messages.</summary>
public delegate void PrizeClaimCompleted(bool success, CoinBalance balance, BonusAwarded? awarded);

public delegate void GetContestPaytableComplete(bool success, ContestPaytable paytable, JsonNode? json);

public delegate void GetContestLeaderboardComplete(bool success, int contestId, List<ContestPlayer> players);

public delegate void GetContestMiniLeaderboardComplete(bool success, int contestId, List<ContestPlayer> players, List<ContestPlayer> firstThree);

/// <summary>What a login answers, as far as all card games have it.</summary>
public sealed record LoginResponseParsed(
    ReconnectData? ReconnectData,
    Cashier? Cashier,
    List<Bonus> Bonuses,
    ItemsInventory Inventory,
    List<VouchersGroup> Vouchers,
    List<Mission> Missions,
    List<ClaimMissionData> MissionsToClaim,
    DateTime? NextMissionDate,
    List<ClaimContestData> ContestsToClaim)
{
    internal List<Experiment> Experiments { get; init; } = [];

    internal JsonObject Messages { get; init; } = [];

    /// <summary>Null if the answer has no contests; the known ones stay then.</summary>
    internal List<Contest>? Contests { get; init; }
}

/// <summary>The match in which the player was when the login happened.</summary>
public sealed record ReconnectData(string GameId, string TableID);

/// <summary>The prize of a mission that waits to be claimed.</summary>
public sealed record ClaimMissionData(int MissionId, Mission.MissionTypes MissionType, common.ims.model.IMSGoodsList Goods);

public sealed record LoginResult(User User, LoginResponseParsed Common, CardDeckModel PreferredDeck);

/// <param name="result">None after a failure.</param>
public delegate void LoginCompleted(bool success, LoginResult? result);
