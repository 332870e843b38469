/*
 * Fetches missions, claims their prizes and holds the mission parsing that the login shares. For a
 * fetch, ParseMissionsAnswer reads the whole answer first; then the daily missions are stored and
 * their countdown started, open claims go to MissionController, each mission is stored by itself,
 * and the caller is told last. Claims go through SendClaim and pass prize and balance to the
 * caller without changing a stored mission.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.comm;
using common.models;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesCommManager
{
    /// <param name="swap">Asks for others in place of the present ones.</param>
    /// <param name="isQuiet">Tells the player of no failure.</param>
    public void GetChallengesMission(bool swap, GetChallengesCompleted? onComplete, bool isQuiet = false)
    {
        // The quiet variant is a copy of the request that is tried once and ends in the same Take,
        // with the reason for a missing answer ignored.
        var request = new RequestSignature(swap ? "swapChallenge" : "getChallenges", [], Take);
        m_client.SendRequest(!isQuiet ? request : request with { Tries = Tries.Once, Ended = (success, answer, _) => Take(success, answer) });

        void Take(bool success, JsonNode? answer)
        {
            if (!Answers.TryRead(success, () => ParseMissionsAnswer(answer), out var read))
            {
                onComplete?.Invoke(false, null);
                return;
            }
            var missions = read.Missions;
            // All storing happens before onComplete, so the callback already finds the new
            // missions in the models.
            StoreDailyMissions(missions);
            MissionController.Instance.HandleClaimData(read.ToClaim);
            missions.Each(StoreMission);
            // An answer without missions is reported as false with no date, although its open
            // claims have been handled by then.
            onComplete?.Invoke(missions.Count > 0, missions.Count > 0 ? read.NextDate : null);
        }
    }

    /// <summary>
    /// The answer has the same shape as that of ClaimChallenges, a list of prizes, so both end in
    /// TakeChallengePrizes.
    /// </summary>
    public void ClaimSingleChallenge(string missionID, string challengeIndex, ChallengeClaimComplete? onComplete, Action<NoAnswer>? unanswered = null) => SendClaim(
        "claimChallengePrize", new() { ["mId"] = missionID, ["oId"] = challengeIndex }, (success, answer) => TakeChallengePrizes(success, answer, onComplete), unanswered);

    public void ClaimChallenges(string missionID, ChallengeClaimComplete? onComplete) =>
        SendClaim("claimChallengesPrizes", new() { ["mId"] = missionID }, (success, answer) => TakeChallengePrizes(success, answer, onComplete));

    public void ClaimMissionReward(int missionID, PrizeClaimCompleted? onComplete, Action<NoAnswer>? unanswered = null) =>
        SendClaim("claimMissionPrize", new() { ["mId"] = missionID }, (success, answer) => Complete(onComplete, success, answer, () =>
        {
            var goods = Parser.ParseGoodsList(answer.Array("rGs"));
            // Marks the first entry of additional coins alone; goods without such coins pass
            // unchanged.
            if (goods.AdditionalCoins.FirstOrDefault() is { } coins)
                coins.IsValueSet = true;
            return new() { GoodsList = goods };
        }), unanswered);

    /// <summary>For testers: sets how far a challenge has come.</summary>
    public void SetMission(int missionID, int challengeIndex, int progress, ResponseDelegate? onResponse)
    {
        LoggerController.Write($"CH IND: {challengeIndex} Prog: {progress}");
        Send("cheatMission", new() { ["uId"] = ModelManager.Instance.GetUser()?.GetID(), ["mId"] = missionID, ["oId"] = challengeIndex, ["cPs"] = progress }, onResponse);
    }

    /// <summary>For developers: a daily mission of three matches that no server knows.</summary>
    public void AddFakeMission() => StoreDailyMissions(ParseMissions(JsonNode.Parse("""
        [{"mId":"0","mTe":1,"mSs":"I","cCId":1,"eDIl":3600,"chs":[{"oId":1,"tId":1,"thd":[3],"cSs":"I"}]}]
        """)!.AsArray()));

    /// <summary>Of two missions with one id the later takes the other's place.</summary>
    protected List<Mission> ParseMissions(JsonArray json)
    {
        if (json.Count == 0)
            LoggerController.Write("No missions received");
        var missions = new List<Mission>();
        foreach (var mission in json.Select(Parser.ParseMission).NotNull())
        {
            LoggerController.Write("Got Mission with Type: " + mission.MissionType);
            // Ids 5, 7, 5 give two missions: the third entry takes the first position and 7 stays
            // second.
            var known = missions.FindIndex(other => other.Mission_id == mission.Mission_id);
            if (known < 0)
                missions.Add(mission);
            else
                missions[known] = mission;
        }
        return missions;
    }

    /// <summary>An answer with ad-hoc missions alone leaves the daily ones as they are.</summary>
    private static void StoreDailyMissions(List<Mission> missions)
    {
        // TrueForAll also holds for an empty list, which guarantees that missions[0] exists below.
        // One daily mission among ad-hoc ones is enough to store the whole list.
        if (missions.TrueForAll(mission => Mission.IsAdHocMission(mission.MissionType)))
            return;
        // A new collection is handed over, so the caller's list is not shared with the model.
        ModelManager.Instance.SetDailyMissions([.. missions]);
        // The countdown follows the first mission, so the order in the answer matters.
        MissionController.Instance.StartMissionCountdown(missions[0]);
    }

    /// <summary>
    /// Called inside TryRead, so missions, claims and date have all been read before anything is
    /// stored.
    /// </summary>
    private (List<Mission> Missions, List<ClaimMissionData> ToClaim, DateTime? NextDate) ParseMissionsAnswer(JsonNode? answer) =>
        (ParseMissions(answer.Array("msns")), ParseMissionsToClaim(answer.Member("mAGs")), ParseNextMissionDate(answer));

    protected static List<ClaimMissionData> ParseMissionsToClaim(JsonNode? json)
    {
        // Null passes this test and becomes an empty list further down; an object or a plain value
        // is logged and gives an empty list at once.
        if (json is not (JsonArray or null))
        {
            LoggerController.Write("NO Missions to claim");
            return [];
        }
        var missions = json as JsonArray ?? [];
        LoggerController.Write("Have Missions to claim: " + missions.Count);
        return [.. missions.Select(mission =>
            new ClaimMissionData(mission.Int("mId"), (Mission.MissionTypes)mission.Int("mTe"), Parser.ParseGoodsList(mission.Array("gLt"))))];
    }

    /// <summary>
    /// One key tells that there is a date and another holds it: without nMDe the result is null
    /// even if nMDIl is there.
    /// </summary>
    protected static DateTime? ParseNextMissionDate(JsonNode? json) => json.Has("nMDe") ? CardGamesModelParser.GetEndDateAsDateTime(json.Long("nMDIl")) : null;

    private void StoreMission(Mission mission)
    {
        ModelManager.Instance.SetMission(mission);
        // The mission is new with each answer, so the handler is added once.
        if (Mission.IsAdHocMission(mission.MissionType))
            mission.ModelChanged += CardGamesNotificator.Instance.SetAdHocMission;
    }

    private static void TakeChallengePrizes(bool success, JsonNode? answer, ChallengeClaimComplete? onComplete)
    {
        ChallengeGoodsData ParsePrize(JsonNode? prize) => new(Parser.ParseGoodsList(prize.Array("rGs")), prize.Int("oId"));
        // ToArray makes the lazy Select run inside TryRead. Without it a prize that cannot be read
        // would throw later, outside the check.
        var isRead = Answers.TryRead(success, () => answer.Array("cPs").Select(ParsePrize).ToArray(), out var prizes);
        onComplete?.Invoke(isRead, isRead ? CoinBalance.In(answer) : 0, prizes);
    }
}
