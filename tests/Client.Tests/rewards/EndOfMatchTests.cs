using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.ims;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class EndOfMatchTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly RummyModelParser parser = (RummyModelParser)common.comm.CommManager.Instance.GetModelParser();
    private readonly RummyUser user = new();
    private readonly RecordingLogger logger;

    public EndOfMatchTests()
    {
        logger = run.Host.Root.Add<RecordingLogger>();
        ModelManager.Instance.SetUser(user);
        run.Settings.Values["ClientLogTypesToSend"] = "noBalance,sus";
        run.Settings.Arrive();
        run.Host.Step(.01);
        LocalDataController.instance.LoadRemoteConfig(null);
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void AMatchBringsCoinsLevelsAndMessages()
    {
        ModelManager.Instance.ContestsLists.AddContestToList(new Contest { Id = 9, Status = Contest.ContestStatus.Ongoing });
        var heard = new List<string>();
        parser.LevelUp += level => heard.Add($"level {level}");
        IMSController.Instance.IMSEventDataChanged += () => heard.Add("messages");
        user.SetLevel(4, 0, 0, false);
        var data = parser.ParseEndGameExtraData(JsonNode.Parse("""
            {"xPt":30,"cBe":5000000000,"rGs":[{"gTe":"C","quy":700},{"gTe":"I","id":1}],"cGs":5,"lUp":{"lel":5,"xTd":900,"bAd":{"cGs":100}},"pSMRe":1,
             "ims":{"evs":{"2":{}},"bPe":{"ver":"8"}},"chs":[{"mId":1}],"mLBs":[{"ctId":9,"pLs":[{"uky":1,"pts":3}]}]}
            """));
        Assert.Equal((30, 5_000_000_000, 700, true), (data.XpPayout, data.NewCoinsBalance!.Value.Coins, data.CoinsPayout, data.IsPenaltyGreaterThanBalance));
        Assert.Equal(("8", "coins 100", 1, 3), (data.Cashier!.CashierVersion, data.LevelData!.levelBonus!.GoodsList.Describe(),
            data.MissionUpdate!.ChallengeEndGameDataList.Count, data.Contest!.Contest_players_mini_leaderboard_rank.Single().Points));
        Assert.Equal(["level 5", "messages"], heard);
        Assert.True(IMSController.Instance.HasEvent("2"));
        Assert.Empty(logger.Uploads);
    }

    [Theory]
    [InlineData(""" "rGs":7 """)]
    [InlineData(""" "mLBs":[{"ctId":9,"pLs":[{"uky":1,"pts":3}],"tOp3":[7]}] """)]
    public void DamagedDataIsNeitherAnnouncedNorStored(string damaged)
    {
        var contest = new Contest { Id = 9, Status = Contest.ContestStatus.Ongoing };
        ModelManager.Instance.ContestsLists.AddContestToList(contest);
        var levels = 0;
        parser.LevelUp += _ => levels++;
        var json = JsonNode.Parse($$"""{"cBe":5,"lUp":{"lel":5},"ims":{"evs":{"2":{} },"bPe":{"ver":"8"} },{{damaged}} }""");
        Assert.Throws<System.Text.Json.JsonException>(() => parser.ParseEndGameExtraData(json));
        Assert.Equal((0, null, false), (levels, ModelManager.Instance.GetCashier(), IMSController.Instance.HasEvent("2")));
        Assert.Empty(contest.Contest_players_mini_leaderboard_rank);
    }

    [Fact]
    public void TheStartOfAMatchBringsTheLeaderboardAndItsVoucher()
    {
        ModelManager.Instance.ContestsLists.AddContestToList(new Contest { Id = 9, Status = Contest.ContestStatus.Ongoing });
        const string Start = """{"vId":"v250","mLBs":[{"ctId":9,"tOp3":[{"uky":1,"pts":3}]}]}""";
        Assert.Single(parser.HandleContests(Start)!.Contest_players_mini_leaderboard_top3);
        Assert.Equal("v250", parser.GetVoucherID(Start));
        Assert.Equal((null, null), (parser.HandleContests(""), parser.GetVoucherID("")));
        Assert.Null(parser.HandleContests("null"));
        Assert.Null(parser.HandleContests("{"));
        Assert.Contains("corrupted or missing", Assert.Single(run.Host.TakeErrors()).Text);
    }

    [Fact]
    public void WithoutABalanceTheOldOneStands()
    {
        Assert.Equal((null, 5), (parser.ParseEndGameExtraData(null).NewCoinsBalance, parser.ParseEndGameExtraData(JsonNode.Parse("""{"rGs":[],"cGs":5}""")).CoinsPayout));
        Assert.Equal(["noBalanceDataAtEndGame", "noBalanceDataAtEndGame"], logger.Uploads.Select(log => log.Type));
    }

    [Theory]
    [InlineData(399, 0)]
    [InlineData(400, 1)]
    public void LosingEverythingAtOnceIsReported(int coins, int count)
    {
        user.SetCoins(coins);
        var store = RummyModelManager.Instance;
        store.SetActiveMatch(new RummyActiveMatch(new RummySitAndGoMatch { Buy_in = 100 }));
        store.SaveLastProgress();
        parser.ParseEndGameExtraData(JsonNode.Parse("""{"cBe":0}"""));
        Assert.Equal(count, logger.Uploads.Count);
    }
}
