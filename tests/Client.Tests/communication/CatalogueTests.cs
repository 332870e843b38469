using System.Reflection;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common.comm;
using common.ims.model;
using common.models;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class CatalogueTests : IDisposable
{
    private readonly ServerRun all = new();

    public CatalogueTests()
    {
        var user = new RummyUser();
        user.SetID(42);
        ModelManager.Instance!.SetUser(user);
    }

    public void Dispose() => all.Dispose();

    private static CommManagerJava Services => CommManagerJava.Instance!;
    private static RummyCommManager Main => RummyCommManager.Instance!;

    [Fact]
    public void NumbersAndNamesGoOutAsTheServicesReadThem()
    {
        Assert.Equal(
        [
            """collectibles/useJoker {"aId":3,"cId":-1,"jId":7,"sId":-1,"uId":42}""",
            """quests/reconnectGame {"uId":42,"tId":"1234","mTId":"99"}""",
            """quests/endGameSingle {"uId":5,"tId":1234,"cCn":123456789,"hLCn":7}""",
            """piggy/endGameSingle {"cCn":1,"hLCn":2,"tId":"1234","uId":5}""",
            """admin//setTotalGamesAndLevel {"aSId":1,"nGs":30,"uId":42}""",
        ],
        new[]
        {
            Services.GetUseJoker(-1, -1, 7, 3, null, false),
            Services.GetQuestForGame(true, 1234, 99, null, false),
            Services.GetEndGameQuestUpdate(true, 5, 1234, 123_456_789, 7, null, false),
            Services.GetEndGameSingleMatchPiggyUpdate("1234", 5, 1, 2, null, false),
            Services.UpdateGamesAndLevel(30, null, false),
        }.Select(request => $"{request!.CommandPrefix}/{request.Command} {request.RequestData.ToJsonString()}"));
    }

    /// <summary>Every request that can be had unsent.</summary>
    [Fact]
    public void TheServerKnowsAllRequestsToTheServices()
    {
        var operations = typeof(RummyCommManagerJava).GetMethods().Where(method => method.GetParameters().LastOrDefault()?.Name == "shouldSendRequest").ToList();
        Assert.True(operations.Count > 40);
        Assert.All(operations, operation =>
        {
            // A new token opens the testers' gate.
            Main.LoginToken = "another";
            var request = (RequestSignature)operation.Invoke(Services, [.. operation.GetParameters().SkipLast(1).Select(Sample), false])!;
            Assert.Contains(CommandTable.PathOf($"{request.CommandPrefix}/{request.Command}"), CommandTable.All);
        });
    }

    private static object? Sample(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(string) ? "1" : parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType) : null;

    [Fact]
    public void TheServerAnswersAllRequestsToTheMainInterface()
    {
        var answers = new List<string>();
        all.Game.Host.Log.Written += line =>
        {
            if (line.Text.StartsWith("Response '", StringComparison.Ordinal))
                answers.Add(line.Text.Split('\'')[1]);
        };
        all.LogIn();
        // One after another: a request for a contest's data gives way to others that are not answered yet.
        Action[] requests =
        [
            () => Main.GetTableData("5", null),
            () => Main.SavePushToken("push", "device", null),
            () => Main.AddInvitedFriend(5, null),
            () => Main.UpdateUserAvatar(new() { NickName = "Mila" }, "Mila", null),
            () => Main.UpdateUserIDFA("device", null, 0, null),
            () => Main.SendLoggingData("User", "log"),
            () => Main.GetChallengesMission(false, null),
            () => Main.GetChallengesMission(true, null),
            () => Main.ClaimSingleChallenge("1", "1", null),
            () => Main.ClaimChallenges("1", null),
            () => Main.ClaimMissionReward(1, null),
            () => Main.ClaimContestReward(1, null),
            () => Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), null),
            () => Main.ClaimIMSBonus(new IMSActionValue("1", "", ""), "meta", null),
            () => Main.GetOwnedCardDecks(null),
            () => Main.SetPreferredDeck("1"),
            () => Main.SetMission(1, 1, 1, null),
            () => Main.GetContests(true, true, true, null),
            () => Main.GetContestsPaytable(1, null),
            () => Main.GetContestsLeaderboard(1, null),
            () => Main.GetContestsMiniLeaderboard(1, null),
            () => Main.GetContestAwards(null),
            () => Main.GetContestsDynamicData([], null),
            () => Main.CreatePurchaseInvoice("1", "meta", null),
            () => Main.UpdatePurchaseInvoice("1", "1", 0, null),
            () => Main.TrackImpression("meta"),
            () => Main.IMSPullRequest(1, null),
            () => Main.StartReconnect(null),
            () => Main.ArenaBuyIn(0, 1, null),
            () => Main.BuyItem(new JsonObject(), "meta", null),
            () => Main.NewUser(null),
        ];
        answers.Clear();
        for (var sent = 1; sent <= requests.Length; sent++)
        {
            requests[sent - 1]();
            all.RunUntil(() => answers.Count == sent, $"the answer after {answers.LastOrDefault()}");
        }
        all.Game.Host.TakeErrors();
    }
}
