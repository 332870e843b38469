/*
 * Builds missions and their challenges from JSON, both in full and as the changes a match brings.
 * ParseMission creates the mission through the subclass, adds each challenge by way of
 * ParseChallengePackage and only then fills in values that depend on the challenges.
 * ParseMissionUpdate yields separate end-of-game records and leaves existing missions untouched.
 * Both paths share the letter codes for statuses and the goods reader.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.ims.model;
using common.utils;
using Engine;
using static cardGames.MissionController;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    public abstract Mission CreateMission(DateTime end_date);

    /// <summary>The mission as the player last saw it.</summary>
    public abstract Mission CreateMissionWithProgress(Mission mission, AdHocMissionProgress missionProgress);

    /// <summary>A challenge as a match has left it; the task itself comes from the old one.</summary>
    public abstract Challenge CreateChallenge(int order_id, int progress, int prize, ChallengeStatus status, IMSGoodsList imsGoodsList);

    /// <summary>
    /// ParseChallengePackage calls this overload with everything a challenge consists of; the
    /// shorter one takes no thresholds, bet, swaps or mission type of goods, only what a match can
    /// change.
    /// </summary>
    public abstract Challenge CreateChallenge(ChallengeStatus status, int[] thresholds, int order, int prize, int swapsLeft, int bet, BetOperator betOperator,
        IMSGoodsList goods, int progress, bool super);

    /// <returns>None when there is nothing in it.</returns>
    public Mission? ParseMission(JsonNode? json)
    {
        // Logged before the check, so that missing or empty data leaves a trace too.
        LoggerController.Write("Mission Data: " + json?.ToJsonString());
        if (json is null or JsonObject { Count: 0 })
            return null;
        var mission = CreateMission(GetEndDateAsDateTime(json.Long("eDIl")));
        mission.Status = GetMissionStatus(json.Text("mSs"));
        mission.GoodsList = ParseGoodsList(json.Array("gLt"));
        mission.Mission_id = json.Text("mId");
        mission.MissionType = (Mission.MissionTypes)json.Int("mTe");
        // The data counts challenges from 1 and the model from 0: cCId 3 becomes index 2, and 0
        // becomes -1.
        mission.Active_challenge_index = json.Int("cCId") - 1;
        json.Array("chs").Each(challenge => mission.AddChallenge(ParseChallengePackage(challenge)));
        // Has to follow the loop above, because GetNumChallenges counts the challenges added so
        // far.
        mission.GoodsList.AdditionalCoins.Each(coins => coins.N = mission.GetNumChallenges());
        return mission;
    }

    public virtual Challenge ParseChallengePackage(JsonNode? json)
    {
        var status = GetChallengeStatus(json.Text("cSs"));
        int[] thresholds = [.. json.Ints("thd")];
        var betOperator = json.Text("bOr") switch { "M" => BetOperator.Max, "N" => BetOperator.Min, _ => BetOperator.Exact };
        var goods = ParseGoodsList(json.Array("gLt"));
        // The first threshold is used, or 0 when there are none: [5, 10] sets 5.
        goods.AdditionalCoins.Each(coins => coins.N = thresholds.FirstOrDefault());
        // A locked challenge starts at progress 0, whatever uCPs says.
        return CreateChallenge(status, thresholds, order: json.Int("oId"), prize: json.Int("pre"), swapsLeft: json.Int("nSLt"), bet: json.Int("bet"), betOperator,
            goods, progress: status == ChallengeStatus.Locked ? 0 : json.Int("uCPs"), super: json.Text("cBr") == "S");
    }

    /// <param name="changes">An array; an empty object also stands for no changes.</param>
    public MissionEndGameExtraData ParseMissionUpdate(JsonNode? changes) =>
        new(changes is JsonObject { Count: 0 } ? [] : [.. changes.Elements().Select(ParseChallengeUpdate)]);

    /// <summary>
    /// An unknown or missing letter gives Uninitialized instead of an error, so one odd status does
    /// not stop the whole mission from being read.
    /// </summary>
    public static MissionStatus GetMissionStatus(string? letter) => letter switch
    {
        "I" => MissionStatus.InProgress,
        "C" => MissionStatus.Completed,
        "A" => MissionStatus.Awarded,
        _ => MissionStatus.Uninitialized,
    };

    public static ChallengeStatus GetChallengeStatus(string? letter) => letter switch
    {
        "I" => ChallengeStatus.InProgress,
        "C" => ChallengeStatus.Completed,
        "L" => ChallengeStatus.Locked,
        "A" => ChallengeStatus.Awarded,
        _ => ChallengeStatus.Uninitialized,
    };

    /// <summary>The time on this device when so many seconds have passed.</summary>
    public static DateTime GetEndDateAsDateTime(long seconds) => Host.Current.Time.Now.UtcDateTime.AddSeconds(seconds);

    private ChallengeEndGameData ParseChallengeUpdate(JsonNode? json)
    {
        var status = GetChallengeStatus(json.Text("sts"));
        var goods = ParseGoodsList(json.Array("rGs"));
        // Just the first coins entry is marked, and only once the challenge is completed or
        // awarded; with no such entry nothing happens.
        if (status is ChallengeStatus.Awarded or ChallengeStatus.Completed && goods.AdditionalCoins.FirstOrDefault() is { } coins)
            coins.IsValueSet = true;
        return new(
            json.TextOrNull("mId"),
            (Mission.MissionTypes)json.Int("mTe"),
            GetMissionStatus(json.Text("mSs")),
            json.Int("oId"),
            json.Int("uCPs"),
            status,
            goods);
    }
}
