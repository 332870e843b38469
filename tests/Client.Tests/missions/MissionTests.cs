using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using rummy.models;

namespace Client.Tests;

public sealed class MissionTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    [Fact]
    public void AMissionHoldsItsChallenges()
    {
        var mission = Parser.ParseMission(JsonNode.Parse("""
            {"mId":12,"mTe":1,"mSs":"I","eDIl":3600,"cCId":2,"gLt":[{"gTe":"AC","quy":10,"id":2}],
             "chs":[{"cSs":"C","thd":[5,10],"oId":1,"uCPs":5,"gLt":[{"gTe":"AC","quy":5,"id":1}]},
                    {"cSs":"I","thd":[3],"bOr":"N","bet":500,"tId":2,"gVt":["K"],"sGVt":["W"],"cBr":"S"},
                    {"cSs":"L","uCPs":4,"bOr":"n","cBr":"s"}]}
            """))!;
        Assert.Equal(("12", run.Host.Now.UtcDateTime.AddHours(1), 3), (mission.Mission_id, mission.End_date, mission.GoodsList!.AdditionalCoins[0].N));
        Assert.Equal(["Completed 5 5 Exact ", "InProgress 0 0 Min super", "Locked 0 0 Exact "], mission.GetChallenges.Select(challenge =>
            $"{challenge.Status} {challenge.Progress} {challenge.GoodsList!.AdditionalCoins.FirstOrDefault()?.N ?? 0} "
            + $"{challenge.Bet_operator} {(challenge.IsSuper ? "super" : "")}"));
        var active = (RummyChallenge)mission.GetActiveChallenge()!;
        var filter = active.TableFilterData;
        Assert.Equal((2, 500, 500, Variant.Kalooki51), ((int)active.Type, filter.MinBuyIn, filter.MaxBuyIn, filter.PlayingVariants.Single()));
        var changes = 0;
        mission.ModelChanged += () => changes++;
        mission.IncreaseActiveChallenge();
        mission.IncreaseActiveChallenge();
        Assert.Equal((2, 1), (mission.Active_challenge_index, changes));
        Assert.Null(Parser.ParseMission(new JsonObject()));
        Assert.Null(Parser.ParseMission(JsonNode.Parse("""{"mId":1}"""))!.GetActiveChallenge());
    }

    [Fact]
    public void WhatAMatchChangedKnowsTheCoinsOfAFinishedChallengeOnly()
    {
        const string Goods = """[{"gTe":"C","eDa":{"oc":1,"ac":40}}]""";
        var update = Parser.ParseMissionUpdate(JsonNode.Parse($$"""[{"sts":"C","rGs":{{Goods}}},{"sts":"I","rGs":{{Goods}}}]"""));
        Assert.Equal([true, false], update.ChallengeEndGameDataList.Select(change => change.Goodslist.AdditionalCoins[0].IsValueSet));
        Assert.Empty(Parser.ParseMissionUpdate(null).ChallengeEndGameDataList);
    }

    [Fact]
    public void AMissionCanBeShownAsItWasSeenLast()
    {
        var mission = Parser.ParseMission(JsonNode.Parse("""{"mId":12,"mSs":"C","cCId":2,"chs":[{"cSs":"C","thd":[5],"uCPs":5,"tId":2},{"cSs":"C","thd":[3],"uCPs":3}]}"""))!;
        var seen = Parser.CreateMissionWithProgress(mission, new(
            MissionController.MissionStatus.InProgress, [4, 0], [MissionController.ChallengeStatus.InProgress, MissionController.ChallengeStatus.Locked], 0));
        var active = (RummyChallenge)seen.GetActiveChallenge()!;
        Assert.Equal(("12", 4, 5, 2), (seen.Mission_id, active.Progress, active.TotalProgress, (int)active.Type));
        Assert.Equal(5, mission.GetChallenge(0)!.Progress);
    }

    [Fact]
    public void TheTablesShowTheDailyMissionWhileItIsUnfinished()
    {
        var store = ModelManager.Instance;
        Mission Daily(params string[] statuses)
        {
            var challenges = statuses.Select(status => $$"""{"cSs":"{{status}}"}""").Join(",");
            return Parser.ParseMission(JsonNode.Parse($$"""{"mTe":1,"chs":[{{challenges}}]}"""))!;
        }
        var user = new RummyUser();
        user.SetLevel(6, 0, 0, false);
        store.SetUser(user);
        store.SetDailyMissions([Daily("C", "I"), Parser.ParseMission(JsonNode.Parse("""{"mTe":2,"chs":[{}]}"""))!]);
        Assert.Equal((true, 2, 1), (store.ShowDailyMissionIconOnTables, store.DailyMissionChallenges.Count, store.DailyMissionChallenges_Completed.Count));
        store.SetDailyMissions([Daily("C", "C")]);
        Assert.False(store.ShowDailyMissionIconOnTables);
        store.SetMission(Mission.MissionTypes.Standard, Daily("I"));
        Assert.Empty(store.GetMissions());
        store.SetMission(Daily("I"));
        store.SetMission(Daily("I"));
        Assert.Single(store.GetMissions());
    }
}
