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
    protected abstract Challenge CreateChallenge();

    /// <summary>A challenge as a match has left it; the task itself comes from the old one.</summary>
    public Challenge CreateChallenge(int order_id, int progress, int prize, ChallengeStatus status, IMSGoodsList imsGoodsList)
    {
        LoggerController.Write($"Challenge update received: Progress: {progress} order: {order_id} status: {status}");
        var challenge = CreateChallenge();
        (challenge.Order, challenge.Progress, challenge.Prize, challenge.Status, challenge.GoodsList) = (order_id, progress, prize, status, imsGoodsList);
        return challenge;
    }

    /// <summary>The mission as the player last saw it.</summary>
    public Mission CreateMissionWithProgress(Mission mission, AdHocMissionProgress missionProgress)
    {
        var seen = new Mission(mission.End_date) { Mission_id = mission.Mission_id, GoodsList = mission.GoodsList, Status = missionProgress.MissionStatus };
        mission.GetChallenges.Each((challenge, at) =>
        {
            var copy = CreateChallenge();
            copy.CopyStaticData(challenge);
            (copy.Order, copy.IsSuper) = (challenge.Order, challenge.IsSuper);
            (copy.Progress, copy.Status) = (missionProgress.ChallengeProgress[at], missionProgress.ChallengeStatus[at]);
            seen.AddChallenge(copy);
        });
        seen.Active_challenge_index = missionProgress.activeChallengeIndex;
        return seen;
    }

    /// <returns>None when there is nothing in it.</returns>
    public Mission? ParseMission(JsonNode? json)
    {
        LoggerController.Write("Mission Data: " + json?.ToJsonString());
        if (json is null or JsonObject { Count: 0 })
            return null;
        var mission = new Mission(GetEndDateAsDateTime(json.Long("eDIl")));
        mission.Status = GetMissionStatus(json.Text("mSs"));
        mission.GoodsList = ParseGoodsList(json.Array("gLt"));
        mission.Mission_id = json.Text("mId");
        mission.MissionType = (Mission.MissionTypes)json.Int("mTe");
        mission.Active_challenge_index = json.Int("cCId") - 1;
        json.Array("chs").Each(challenge => mission.AddChallenge(ParseChallengePackage(challenge)));
        mission.GoodsList.AdditionalCoins.Each(coins => coins.N = mission.GetNumChallenges());
        return mission;
    }

    public virtual Challenge ParseChallengePackage(JsonNode? json)
    {
        var challenge = CreateChallenge();
        challenge.Status = GetChallengeStatus(json.Text("cSs"));
        challenge.Thresholds = [.. json.Ints("thd")];
        challenge.Bet = json.Int("bet");
        challenge.Bet_operator = json.Text("bOr") switch { "M" => BetOperator.Max, "N" => BetOperator.Min, _ => BetOperator.Exact };
        challenge.Order = json.Int("oId");
        challenge.Prize = json.Int("pre");
        challenge.Swap_left = json.Int("nSLt");
        challenge.Progress = challenge.Status == ChallengeStatus.Locked ? 0 : json.Int("uCPs");
        challenge.GoodsList = ParseGoodsList(json.Array("gLt"));
        challenge.GoodsList.AdditionalCoins.Each(coins => coins.N = challenge.Thresholds.FirstOrDefault());
        challenge.IsSuper = json.Text("cBr") == "S";
        return challenge;
    }

    /// <param name="changes">An array; an empty object also stands for no changes.</param>
    public MissionEndGameExtraData ParseMissionUpdate(JsonNode? changes) =>
        new(changes is JsonObject { Count: 0 } ? [] : [.. changes.Elements().Select(ParseChallengeUpdate)]);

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
    public static DateTime GetEndDateAsDateTime(long seconds) => Host.Current.Time.Now.LocalDateTime.AddSeconds(seconds);

    private ChallengeEndGameData ParseChallengeUpdate(JsonNode? json)
    {
        var status = GetChallengeStatus(json.Text("sts"));
        var goods = ParseGoodsList(json.Array("rGs"));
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
