using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.models;
using common.utils;
using Engine;
using static cardGames.MissionController;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    protected abstract Challenge CreateChallenge();

    /// <returns>None when there is nothing in it.</returns>
    public Mission? ParseMission(JsonNode? json)
    {
        LoggerController.Write("Mission Data: " + json?.ToJsonString());
        if (json is not JsonObject { Count: > 0 })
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

    public MissionEndGameExtraData ParseMissionUpdate(JsonNode? changes) => new([.. (changes as JsonArray ?? []).Select(ParseChallengeUpdate)]);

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
