/*
 * Checks the exact JSON the client writes for its commands, and what its callbacks make of the
 * answers. `Exchange` puts the wanted answer into `nextAnswer`, starts the request, waits until
 * the log reports the response and returns the call that the server received. The server's
 * `Answer` gives `nextAnswer` to whatever command comes, so exchanges must go one after another.
 * `told` collects what callbacks hear and `log` what the host writes; both are emptied at the
 * start of each exchange.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.models;
using Engine;
using Engine.Tests;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

/// <summary>What the game writes and reads, against a server that answers as the test says.</summary>
public sealed class WireTests : IDisposable
{
    /// <summary>
    /// Members without outer braces, because `Exchange` sets them behind the status. The id 42
    /// comes back in later bodies as `uId`, and the token contains `+`, `/` and `=`, which must
    /// reach the cookie unchanged.
    /// </summary>
    private const string Player = """
        "plr":{"uky":42,"lTn":"c2Vj+cmV0/dG9rZW4=","aSs":1,"gSs":[{"gId":"G","nGs":0},{"gId":"C","nGs":0},{"gId":"T","nGs":0}]}
        """;

    private readonly LoopbackServer server;
    private readonly TestWorld world = new();
    private readonly List<string> told = [];
    private readonly List<string> log = [];
    /// <summary>
    /// Stays in force after an exchange, until the next one or a test replaces it.
    /// </summary>
    private string nextAnswer = "{}";

    public WireTests()
    {
        // Must come before the game joins, which needs the server's address and may send its first
        // reports at once.
        server = new(Answer);
        Host = world.Join(server).Host;
        // Attached after the start, so lines written while the game joins are not in `log`.
        Host.Log.Written += line => log.Add(line.Text);
    }

    public void Dispose()
    {
        // Ends the world first and the server after it, even if ending the world throws, so the
        // game doesn't lose its server while it still runs.
        using (server)
            world.Dispose();
    }

    private HeadlessHost Host { get; }
    private static RummyCommManager Main => RummyCommManager.Instance;
    private static RummyCommManagerJava Services => (RummyCommManagerJava)CommManagerJava.Instance;

    private Task Answer(LoopbackServer.Call call)
    {
        // The reports of the start may come at any time, and must not take the answer that is meant for a command.
        if (call.Path.StartsWith("/funnel", StringComparison.Ordinal))
            return call.Answer("{}");
        // These paths are answered with a list, where the others get an object.
        if (call.Path.StartsWith("/content", StringComparison.Ordinal))
            return call.Answer("[]");
        return call.Answer(nextAnswer);
    }

    /// <summary>
    /// Joins the values with spaces. A null leaves an empty place, so `Tell(true, null)` gives
    /// "True " with a space at its end.
    /// </summary>
    private void Tell(params object?[] values) => told.Add(string.Join(' ', values));

    /// <returns>What the server got.</returns>
    private LoopbackServer.Call Exchange(string command, string members, Action send)
    {
        told.Clear();
        // Without this, the response line of an earlier exchange of the same command would end the
        // wait below at once.
        log.Clear();
        // For `getTable` with the member `"tId":"7"` this gives
        // `{"getTable":{"sts":"s","tId":"7"}}`. Without members the comma is left out too, so the
        // text stays valid.
        nextAnswer = $"{{\"{command}\":{{\"sts\":\"s\"{(members == "" ? "" : ",")}{members}}}}}";
        send();
        // Callers read `told` as soon as this method returns, so the callback has to have run by
        // the time the response line is seen.
        world.RunUntil(() => log.Exists(line => line.StartsWith($"Response '{command}'", StringComparison.Ordinal)), what: "the answer to " + command);
        // Takes the last call, as a command may be sent several times in a test. The slash and the
        // end of the path keep `getContests` from matching `getContestsAwards`.
        return server.Calls.Last(call => call.Path.Split('?')[0].EndsWith("/" + command, StringComparison.Ordinal));
    }

    /// <summary>
    /// `members` is appended to those of the player, so it must begin with a comma unless it is
    /// empty.
    /// </summary>
    private LoginResult LogIn(string members = "")
    {
        LoginResult? result = null;
        Exchange("login", Player + members, () => Main.Login(new("generated-first", "", 2, 1), (_, got) => result = got, null));
        return result!;
    }

    [Fact]
    public void EachRequestWritesItsBodyAndReadsItsAnswer()
    {
        // Gives the client the player 42 and its token, which the rows below need for their
        // bodies.
        LogIn();
        var table = new RummySitAndGoMatch { Buy_in = 250 };
        table.SetID("7");
        // Written by the server's own class, so the client is tested with a reward in the form
        // that the server gives it.
        var coins = new LocalServer.Reward { Coins = 500 }.Describe().ToJsonString();
        void Prize(bool success, CoinBalance balance, BonusAwarded? awarded) => Tell(success, balance, awarded?.GoodsList.CoinsValue);
        // Tells the number of prizes, which keeps an empty list apart from a missing one: an
        // answer without prizes must give "True 9 0", so the callback gets an empty array and not
        // null.
        void Prizes(bool success, CoinBalance balance, ChallengeGoodsData[]? prizes) => Tell(success, balance, prizes?.Length);

        // The command, with a mark if it is signed; the body and the answer, with simple quotes; what the caller hears.
        (Action Send, string Command, string Body, string Answer, string Told)[] rows =
        [
            (() => Main.GetTableData("7", (success, match) => Tell(success, match?.Buy_in)), "getTable", "'gTId':'7'", "'tId':'7','gId':'G','gVt':'K','sGVt':'R','wTe':'P','bICns':250", "True 250"),
            (() => Main.SavePushToken("push", "device", success => Tell(success)), "savePushToken", "'pTId':'push','dId':'device'", "", "True"),
            (() => Main.AddInvitedFriend(5, (success, _) => Tell(success)), "addInvitedFriend", "'frd':5", "", "True"),
            (() => Main.UpdateUserAvatar(null, "Zoë", (success, _) => Tell(success)), "updateUserInfo", "'nie':'Zoë','uFA':false", "", "True"),
            (() => Main.UpdateUserIDFA("device", null, 3, null), "updateExternalTracking", "'dId':'device','aId':'','eTSs':3", "", ""),
            (() => Main.GetChallengesMission(true, (success, next) => Tell(success, next != null)), "swapChallenge", "", "'msns':[],'nMDe':1", "False False"),
            (() => Main.GetChallengesMission(false, (success, next) => Tell(success, next != null, ModelManager.Instance.GetMission(8) != null)), "getChallenges", "",
                "'msns':[{'mId':'8','mTe':1,'mSs':'I','eDIl':3600}],'nMDe':1,'nMDIl':60", "True True True"),
            (() => Main.ClaimSingleChallenge("8", "2", Prizes), "claimChallengePrize*", "'mId':'8','oId':'2'", $"'cBe':9,'cPs':[{{'oId':2,'rGs':{coins}}}]", "True 9 1"),
            (() => Main.ClaimChallenges("8", Prizes), "claimChallengesPrizes*", "'mId':'8'", "'cBe':9", "True 9 0"),
            (() => Main.ClaimMissionReward(8, Prize), "claimMissionPrize*", "'mId':8", $"'cBe':9000000000,'rGs':{coins}", "True 9000000000 500"),
            (() => Main.ClaimContestReward(3, Prize), "claimContestPrize*", "'ctId':3", "'cBe':9,'bAd':{'cGs':4}", "True 9 4"),
            (() => Main.ClaimBonus(new(Bonus.BonusTypes.Hourly, SenderIds: []), Prize), "claimBonus*", "'bTe':1,'bSTe':0,'nFs':0,'iCe':'','eUD':{'uRe':0},'iRm':0", "'cBe':9,'bAd':{'cGs':4}", "True 9 4"),
            (() => Main.ClaimBonus(new(Bonus.BonusTypes.Hourly, 2, "t", 3, ["5"], 4, true, "meta", "r"), (_, _, _) => Tell(ModelManager.Instance.GetCashier()?.CashierVersion)), "claimBonus*",
                "'bTe':1,'bSTe':2,'nFs':3,'iCe':'r','bTn':'t','eUD':{'uRe':4},'sId':['5'],'iRm':1,'mDa':'meta'", "'ims':{'bPe':{'ver':'new'}}", "new"),
            (() => Main.GetOwnedCardDecks((success, _) => Tell(success)), "getDeckInventory*", "", "", "True"),
            (() => Main.SetPreferredDeck("2"), "setPreferredDeck*", "'id':'2'", "", ""),
            (() => Main.SetMission(8, 2, 3, null), "cheatMission", "'uId':42,'mId':8,'oId':2,'cPs':3", "", ""),
            (() => Main.GetContests(true, false, false, success => Tell(success)), "getContests", "'fUe':1,'oGg':0,'cOd':0", "'cOts':{}", "True"),
            (() => Main.GetContestsPaytable(6, (success, paytable, _) => Tell(success, paytable.Id)), "getContestsPayTable", "'pOTs':[6]", "'pOTs':[{'pOId':6}]", "True 6"),
            (() => Main.GetContestsLeaderboard(3, (success, id, players) => Tell(success, id, players.Count)), "getContestsLeaderBoard", "'ctId':3", "'ctId':3,'pLs':[{'uky':1,'pts':5}]", "True 3 1"),
            (() => Main.GetContestsMiniLeaderboard(3, (_, id, near, first) => Tell(id, near.Count, first.Count)), "getContestsMiniLeaderBoard", "'ctId':3,'rNm':1", "'ctId':3,'tOp3':[{'uky':1,'pts':5}]", "3 0 1"),
            (() => Main.GetContestAwards((success, awards) => Tell(success, awards[0].Contest_coins_prize)), "getContestsAwards", "", "'cAd':[{'ctId':3,'pre':70,'rak':1}]", "True 70"),
            (() => Main.GetContestsDynamicData([new() { Id = 3 }], (success, data) => Tell(success, data.Count)), "getContestsDynamicData", "'ctIds':[3],'pPl':1,'rak':1,'tPs':1", "'data':[{'ctId':3}]", "True 1"),
            (() => Main.CreatePurchaseInvoice("p", "meta", (success, id, _) => Tell(success, id)), "createPurchaseInvoice*", "'pId':'p','mDa':'meta'", "'iId':'i'", "True i"),
            (() => Main.UpdatePurchaseInvoice("i", "t", 2, success => Tell(success)), "updatePurchaseInvoice*", "'iId':'i','eId':'C','tId':'t','sts':2,'msg':''", "", "True"),
            (() => Main.TrackImpression("meta"), "trackImsImpression*", "'mDa':'meta'", "", ""),
            (() => Main.IMSPullRequest(4, (success, _, _) => Tell(success)), "ims", "'eId':4", "'ims':{'sts':'F'}", "False"),
            (() => Main.ArenaBuyIn(1, 2, (success, stage, balance) => Tell(success, stage, balance)), "buyInArena", "'aId':2,'iRy':1", "'aSId':3,'cBe':9", "True 3 9"),
            (() => Main.BuyItem("hat", "meta", (success, id, balance) => Tell(success, id, balance)), "buyItem*", "'iDa':'hat','mDa':'meta'", "'iId':'h','cBe':9", "True h 9"),
            (() => Main.RequestUserStats(-1, 5, table, (success, stats, xp, level, all, balance) => Tell(success, stats?.CoinsWon, xp, level, all, balance)), "getOpponentStats",
                "'uky':5,'tId':'7','bIn':250", "'uSs':'null','xp':1,'lel':2,'xTd':3,'cBe':4", "True 0 1 2 3 4"),
            (() => Main.NewUser(null), "revokeUser*", "", "", ""),
            (() => Services.GetDebugEnabled((success, isEnabled) => Tell(success, isEnabled)), "accessClientLogs*", "'uId':42", "'aCe':true", "True True"),
            (() => Services.GetInGameFeatures(true, 7, 9, (success, _, reconnect) => Tell(success, reconnect)), "reconnectGame*", "'uId':42,'tId':'7','mTId':'9'", "", "True True"),
            (() => Services.CollectStagePrizes(1, [2, 3], null), "collectStagePrizes*", "'qId':1,'uId':42,'sIds':[2,3]", "", ""),
            (() => Services.MultiRequest([Services.GetAlbumData(1, null, false), Services.GetAlbumData(2, (_, _, _) => Tell("alone"), false)], null), "getMultiRequests*",
                "'mRs':{'/collectibles/getAlbumData':{'aId':2,'uId':42}},'uId':42", "", ""),
        ];
        // The rows run in order in one game and share its state. `Assert.All` goes on after a
        // failing row and reports the failures together. Some rows hold a rule of their own: a
        // swap that brings no missions counts as failed, a balance of 9000000000 doesn't fit 32
        // bits, and of two parts with the same path in a `MultiRequest` the later one stays.
        Assert.All(rows, row =>
        {
            var command = row.Command.TrimEnd('*');
            var call = Exchange(command, row.Answer.Replace('\'', '"'), row.Send);
            // A signed request is recognised by its `Digest` header, and has to match the star in
            // the row's command.
            var mark = call.Headers.Any(header => header.StartsWith("Digest: ", StringComparison.Ordinal)) ? "*" : "";
            // Compares the body as text, so the order of members, added blanks or an escaped "ë"
            // would fail. An empty `Body` stands for `{}`. `Concat` also catches a callback called
            // twice, which would give "TrueTrue", and one called where none is expected.
            Assert.Equal((row.Command, $"{{{row.Body}}}", row.Told), (command + mark, call.Body.Replace('"', '\''), string.Concat(told)));
        });
    }

    [Fact]
    public void ALoginNamesAllAccountsAndNoLogDoes()
    {
        LogIn();
        var data = new LoginData("generated-first", "vendor", 2, 1,
            new() { user_id = "1000000000001", first_name = "Mila", gender = "f" }, new() { SignedIn = true, UserId = "apple.000000002" },
            new("3000000000003", "Milena", null, null, null, null, null, null), BonusToken: "");
        var call = Exchange("login", Player, () => Main.Login(data, (_, _) => { }, null));
        var body = JsonNode.Parse(call.Body)!.AsObject();
        // The order counts here as well, and the three accounts have their ids in separate
        // members.
        Assert.Equal("dId aSId aVId plm aVn dMl eUy fNe ger eUy2 eUy3 eTSs", string.Join(' ', body.Select(member => member.Key)));
        // Two of the accounts bring a first name but the body has one place for it: "Milena" is
        // sent and not "Mila".
        Assert.Equal("Milena", (string?)body["fNe"]);
        // This header belongs to the second login's request, so the token in it is the one that
        // the first login brought.
        Assert.Contains("Cookie: lt=c2Vj+cmV0/dG9rZW4=", call.Headers);
        // Copied because the next `Exchange` empties `log`, and these lines are to be searched as
        // well.
        var lines = log.ToList();
        Exchange("getUserIdentity", "\"dId\":\"generated-other\",\"eUId\":4000000000004", () => Services.GetUSerIdentity(42, 5, null));
        // Ends within the token, so it can't be parsed. `Exchange` always builds complete answers,
        // so the test sets this one itself and waits for the popup.
        nextAnswer = """{ "login": { "plr": { "lTn" : "cut-off-in-the-mid""";
        Main.Login(data, (_, _) => { }, null);
        world.RunUntil(() => PopupManager.Instance.IsPopupShown);
        Host.TakeErrors();
        var everything = string.Concat([.. lines, .. log, LoggerController.Instance.GetListLog()]);
        // This check and the next one prove that the player data and the failed parse were logged
        // at all. Otherwise an empty log would pass the search below.
        Assert.Contains("player data: ", everything);
        Assert.Contains("Cannot parse response for command login", everything);
        // "in-the-mid" is the token's piece from the broken answer, so the message about the
        // failed parse must not quote the text. "dG9rZW4" is the part of the first token behind
        // its slash, which finds the token even if only that part was logged.
        Assert.All(
            ["generated-first", "1000000000001", "apple.000000002", "3000000000003", "dG9rZW4", "generated-other", "4000000000004", "in-the-mid", MultiAppManager.AppModel!.SigningConstant!],
            secret => Assert.DoesNotContain(secret, everything));
    }

    [Fact]
    public void ALoginKeepsOnlyWhatCanBeUsed()
    {
        var common = LogIn("""
            ,"mGe":{"gMId":"9","gTId":7},"nMDIl":60,"iny":["hat",5],"cAd":[{"ctId":1,"pre":0},{"ctId":2,"pre":1}],
            "msns":[{"mId":"1","mTe":1,"mSs":"I"},{"mId":"2","mTe":1,"mSs":"I"},{"mId":"1","mTe":5,"mSs":"I"}]
            """).Common;
        // The table's number 7 becomes the text "7", and the contest with a prize of 0 is dropped,
        // which leaves contest 2. The 60 in `nMDIl` alone gives no date; in the `getChallenges`
        // row above, `nMDe` stands beside it and there is one.
        Assert.Equal((new("9", "7"), null, 2), (common.ReconnectData, common.NextMissionDate, common.ContestsToClaim.Single().Contest_id));
        // The id "1" comes twice. The later entry, with `mTe` 5, replaces the earlier one and
        // takes its place in front of "2".
        Assert.Equal(["1 PlayOnly", "2 Standard"], common.Missions.Select(mission => $"{mission.Mission_id} {mission.MissionType}"));
        // The inventory mixes texts and numbers; the number 5 must be found as "5".
        Assert.True(common.Inventory.HasItem("5"));
        // A `gMId` of "0" counts as no game to return to, even though the member is there.
        Assert.Null(LogIn(""","mGe":{"gMId":"0"}""").Common.ReconnectData);
        Assert.Single(Host.TakeErrors());
        Main.AddFakeMission();
        Assert.Single(ModelManager.Instance.DailyMissionChallenges);
    }
}
