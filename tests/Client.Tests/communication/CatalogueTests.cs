/*
 * Checks the requests of the two communication managers against the local server: how they are
 * composed, and that an answer comes to each one sent here. The constructor joins a game to a test
 * world and sets a user, so that requests can be composed before any login. The two server tests
 * log in first, send their requests one by one and collect those not answered with a success. The
 * expected lists of refusals therefore change as soon as the server learns to serve one of these
 * requests, or stops doing so.
 */
using cardGames;
using System.Reflection;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

public sealed class CatalogueTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    /// <summary>
    /// The user with id 42 is set by hand, which is where uId 42 comes from in requests that take
    /// no user id as an argument.
    /// </summary>
    public CatalogueTests()
    {
        game = world.Join(LocalServer.SamplePlayer.Device);
        var user = new RummyUser();
        user.SetID(42);
        ModelManager.Instance.SetUser(user);
    }

    public void Dispose() => world.Dispose();

    private static CommManagerJava Services => CommManagerJava.Instance;
    private static RummyCommManager Main => RummyCommManager.Instance;

    /// <summary>
    /// Compares whole JSON texts, so the order of members and the kind of each value count: the
    /// table id goes out as the text "1234" in two of the requests and as the number 1234 in
    /// quests/endGameSingle. The doubled slash in admin// is part of the expected text too.
    /// </summary>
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

    [Fact]
    public void TheServerAnswersAllRequestsToTheServices()
    {
        game.LogIn();
        // Reflection finds the operations by their callback parameter, so a new one is tested
        // without being added here. False sorts before true, which puts NewUser at the end.
        var operations = typeof(RummyCommManagerJava).GetMethods()
            .Where(method => method.GetParameters().Any(parameter =>
                parameter.ParameterType == typeof(ResponseDelegate) || parameter.ParameterType == typeof(RequestEnded) || parameter.ParameterType == typeof(GameFeaturesCompleted)))
            .Where(method => method.Name != nameof(Services.MultiRequest))
            .OrderBy(method => method.Name == nameof(Services.NewUser));
        var refused = new List<string>();
        foreach (var operation in operations)
        {
            // A fresh variable for each operation, so that a late answer to an earlier one can't
            // end this wait. An answer that is a JSON null would count as none.
            JsonNode? answer = null;
            // Sample fills each parameter by its type. The player's id is converted where no
            // special case fits, so a string gets its digits and a bool gets true for any id but
            // zero. Convert.ChangeType throws for enums and nullable types, so an operation with
            // such a parameter needs a case of its own.
            operation.Invoke(Services, [.. operation.GetParameters().Select(parameter => Sample(parameter, (_, got) => answer = got))]);
            world.RunUntil(() => answer != null, what: "the answer to " + operation.Name);
            if (answer.Text("sts") != "S")
                refused.Add($"{operation.Name} {answer.Int("eNr")}");
        }
        // Reflection promises no order of methods, hence the sorting. It is ordinal, so capitals
        // come first: GetUSerIdentity stands before GetUseJoker.
        Assert.Equal(
        [
            "AlmostFinishSet 704", "AlmostFullAlbum 704", "ClaimTopicalProgressBarRewards 704", "ClaimTopicalRewards 704", "ClearAlbum 704", "ClearSet 704",
            "CollectStagePrizes 704", "FinishSet 704", "FullAlbum 704", "FullAlbumAwarded 704", "GetAlbumData 704", "GetAssignReactivatedAlbum 703",
            "GetClaimAlbumGoods 704", "GetClaimSetGoods 704", "GetKavrels 704", "GetTopicalItem 704", "GetUSerIdentity 703", "GetUseJoker 704", "GetUseJokerAsDuplicates 704",
            "OpenGift 704", "OpenPack 704", "ProgressStageForQuest 704",
            "PurgePlanTopical 704", "ResetBalanceTopical 704", "SetGiftsLevel 704", "UpdateTopicalProgressbar 704",
        ], refused.Order(StringComparer.Ordinal));
    }

    // Every number is the player's id, because some of them have to be.
    private static object? Sample(ParameterInfo parameter, ResponseDelegate completed) => parameter.ParameterType switch
    {
        var type when type == typeof(ResponseDelegate) => completed,
        var type when type == typeof(RequestEnded) => new RequestEnded((success, answer, _) => completed(success, answer)),
        var type when type == typeof(GameFeaturesCompleted) => new GameFeaturesCompleted((success, answer, _) => completed(success, answer)),
        var type when type == typeof(IEnumerable<int>) => new[] { 1 },
        var type when type == typeof(JsonNode) => null,
        var type => Convert.ChangeType(ModelManager.Instance.GetUser()!.GetID(), type),
    };

    [Fact]
    public void TheServerAnswersAllRequestsToTheMainInterface()
    {
        var answers = new List<string>();
        // Many of these requests are sent without a callback, so their answers are counted by the
        // lines the log writes for them.
        game.Host.Log.Written += line =>
        {
            if (line.Text.StartsWith("Response '", StringComparison.Ordinal))
                answers.Add(line.Text);
        };
        game.LogIn();
        // One after another: a request for a contest's data gives way to others that are not answered yet.
        Action[] requests =
        [
            () => Main.GetTableData("5", null),
            () => Main.SavePushToken(CardGamesNotificator.Instance.m_pushToken, "device", null),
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
            () => Main.SetPreferredDeck("1000"),
            () => Main.SetMission(1, 1, 1, null),
            () => Main.GetContests(true, true, true, null),
            () => Main.GetContestsPaytable(2, null),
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
            () => Main.RequestUserStats(5, 0, new RummySitAndGoMatch(), null),
            () => Main.NewUser(null),
        ];
        // Drops the answers that belong to the login, because the loop below counts from zero.
        answers.Clear();
        for (var sent = 1; sent <= requests.Length; sent++)
        {
            requests[sent - 1]();
            // The count must match exactly: after the third request there have to be three
            // answers. A request that brings two answers at once would overshoot and let this wait
            // run out.
            world.RunUntil(() => answers.Count == sent, what: $"the answer after {answers.LastOrDefault()}");
        }
        // The command is the text between the first two quotes of the line, so "Response
        // 'getTable' ..." yields getTable. The names stand in the order of sending.
        Assert.Equal(
            ["getTable", "claimChallengePrize", "claimChallengesPrizes", "claimMissionPrize", "claimContestPrize", "claimDynamicBonus", "cheatMission", "buyInArena", "buyItem"],
            answers.Where(answer => !answer.Contains("\"sts\":\"S\"")).Select(answer => answer.Split('\'')[1]));
    }
}
