/*
 * Feeds the client answers with a success status whose content is missing, of the wrong kind or
 * not JSON at all. A loopback server wraps whatever text a test has chosen, and the callbacks note
 * their outcomes in one list. Tests compare a one-line summary of the stores before and after,
 * which shows whether any part of a damaged answer was kept. A login has to come first where the
 * stores should already hold something.
 */
using cardGames.comm;
using common;
using common.comm;
using common.controllers;
using common.controllers.purchase;
using common.ims;
using common.models;
using Engine;
using Engine.Tests;
using rummy.comm;
using rummy.models;

namespace Client.Tests;

/// <summary>Answers that report a success but can't be used: somebody hears of it once, and nothing of them is stored.</summary>
public sealed class DamagedAnswerTests : IDisposable
{
    private const string Messages = """ "ims":{"evs":{"1":{}},"bPe":{"pks":[]}} """;
    /// <summary>
    /// Three dollar signs make {{{ }}} the placeholder, so the single and double braces of the JSON
    /// stand as they are. Its parts fill the stores that Stored sums up; a change here changes the
    /// line expected after a sound login.
    /// </summary>
    private const string Login = $$$"""
        "plr":{"uky":42,"lTn":"the-token","iWd":"3","gSs":[{"gId":"G"},{"gId":"C"},{"gId":"T"}]},"ab":[{"id":"7","vVe":2}],{{{Messages}}},"vLt":[],"pCDk":{"cDASs":{}},
        "msns":[{"mId":"1","mTe":1,"eDIl":60}],"cOts":{"fUe":[{"ctId":1}],"oGg":[]},
        "lby":{"iLRm":"2","rms":[{"tbs":[{"tes":[{"tId":1,"gId":"G","sGVt":"R","gVt":"R","wTe":"P","sSTs":[{"td":1}]}]}]},{"tbs":[]}]}
        """;

    private readonly LoopbackServer server;
    private readonly TestWorld world = new();
    private readonly List<bool> heard = [];
    /// <summary>
    /// The server reads status and members at the moment of each call, so a test sets them before
    /// it sends.
    /// </summary>
    private string status = "s";
    private string members = "";

    public DamagedAnswerTests()
    {
        // The answer stands under the command's name, taken from the last part of the path without
        // its query: a call to .../login gets {"login":{"sts":"s",...}}.
        server = new(call => call.Answer($$$"""{"{{{Path.GetFileName(call.Path.Split('?')[0])}}}":{"sts":"{{{status}}}",{{{members}}}}}"""));
        Host = world.Join(server).Host;
    }

    private HeadlessHost Host { get; }

    private static RummyCommManager Main => RummyCommManager.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

    public void Dispose()
    {
        // The using block disposes of the world first and the server after it, even if the world
        // throws.
        using (server)
            world.Dispose();
    }

    /// <summary>
    /// Each case replaces one piece of the sound login: a member is missing, has the wrong kind,
    /// stands there twice, is a number far too large or holds half of a surrogate pair. The first
    /// text must occur in Login exactly as written, or nothing is replaced and the case fails
    /// because the login succeeds.
    /// </summary>
    [Theory]
    [InlineData("\"vLt\":[]", "\"vLt\":{}")]
    [InlineData("\"lTn\":\"the-token\",", "")]
    [InlineData("\"uky\":42,", "")]
    [InlineData("\"plr\"", "\"other\"")]
    [InlineData("\"eDIl\":60", "\"eDIl\":1e17")]
    [InlineData("\"oGg\":[]", "\"oGg\":7")]
    [InlineData("\"plr\":", "\"plr\":[],\"other\":")]
    [InlineData("\"cOts\":", "\"cOts\":\"x\",\"other\":")]
    [InlineData("\"bPe\":{\"pks\":[]}", "\"bPe\":[]")]
    [InlineData("\"msns\":[", "\"msns\":[7,")]
    [InlineData("\"vLt\":[]", "\"vLt\":[{\"quy\":2000000000}]")]
    [InlineData("\"tbs\":[]", "\"tbs\":7")]
    [InlineData("\"cDASs\":{}", "\"cDASs\":7")]
    [InlineData("\"uky\":42", "\"uky\":42,\"uky\":43")]
    [InlineData("\"uky\":42", "\"uky\":42,\"coy\":\"\\ud83d\"")]
    [InlineData("\"uky\":42", "\"uky\":42,\"\\ud83d\":1")]
    public void ADamagedLoginFailsStoresNothingAndCanBeSentAgain(string sound, string damaged)
    {
        var before = Stored();
        LogIn(Login.Replace(sound, damaged));
        WaitForAnswers(1);
        Assert.Equal((before, RestClient.INVALID_LOGIN_TOKEN), (Stored(), Main.LoginToken));
        Assert.Single(Host.TakeErrors());
        members = Login;
        // The failed login is still kept for another try, and this time the server gives the sound
        // answer.
        Main.Rest_Client.SendRequestAgain();
        WaitForAnswers(2);
        Assert.Equal([false, true], heard);
        // In the order of Stored: user 42, value 2 for experiment 7, events, one mission, one
        // contest, room 2, world 3, two worlds, matches.
        Assert.Equal(("42 2 True 1 1 2 3 2 True", false), (Stored(), Main.Rest_Client.HasRetryCommand));
    }

    [Fact]
    public void ALoginThatIsNoJsonWaitsForThePlayerToSendItAgain()
    {
        LogIn("cut off");
        world.RunUntil(() => PopupManager.Instance.IsPopupShown);
        // Until the player reacts, the caller hears neither success nor failure.
        Assert.Equal((0, null), (heard.Count, Store.GetUser()));
        Host.TakeErrors();
        members = Login;
        Host.PressButton(((MessagePopup)PopupManager.Instance.GetOpenPopup!).m_ok.Node.Name);
        WaitForAnswers(1);
        Assert.Equal([true], heard);
    }

    [Fact]
    public void WhereNoPopupSendsAgainAnAnswerThatIsNoJsonFailsOnce()
    {
        members = "cut off";
        // These three callers are told of the failure themselves, once each, and no popup opens.
        CommManagerJava.Instance.GetPiggy((success, _) => heard.Add(success));
        CommManagerJava.Instance.GetQuests((success, _) => heard.Add(success));
        Main.GetContestsDynamicData([], (success, _) => heard.Add(success));
        world.Run(1);
        Assert.Equal([false, false, false], heard);
        Assert.False(PopupManager.Instance.IsPopupShown);
        Host.TakeErrors();
    }

    [Fact]
    public void OtherRequestsFailLikeRefusedOnes()
    {
        LogIn(Login);
        WaitForAnswers(1);
        // The damaged answers must leave what the login stored. The case with two sound missions
        // and a broken mAGs shows why a partial result counts as wrong: the mission count would go
        // from 1 to 2.
        var before = Stored();
        void Prize(bool success, CoinBalance balance, BonusAwarded? awarded) => heard.Add(success);
        (string Members, Action Send)[] cases =
        [
            (""" "bAd":{"rGs":7} """, () => Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), Prize)),
            (""" "ims":{"bPe":{"pks":7}} """, () => Main.ClaimIMSBonus(new("", "", ""), "", Prize)),
            (""" "rGs":[7] """, () => Main.ClaimMissionReward(1, Prize)),
            (""" "cPs":{} """, () => Main.ClaimChallenges("1", (success, _, _) => heard.Add(success))),
            (""" "msns":[{"mId":"8","mTe":1},{"mId":"9","mTe":1}],"mAGs":[{"gLt":7}] """, () => Main.GetChallengesMission(false, (success, _) => heard.Add(success))),
            (""" "tId":"x" """, () => Main.GetTableData("1", (success, _) => heard.Add(success))),
            (""" "data":7 """, () => Main.GetContestsDynamicData([], (success, _) => heard.Add(success))),
        ];
        foreach (var (answer, send) in cases)
        {
            // WaitForAnswers counts from the start of the list, so a leftover entry would end the
            // next wait too early.
            heard.Clear();
            members = answer;
            send();
            WaitForAnswers(1);
            // The answer stands on both sides only so that a failure message shows which case it
            // was.
            Assert.Equal((answer, false, before), (answer, heard.Single(), Stored()));
            Assert.Single(Host.TakeErrors());
        }
    }

    [Fact]
    public void ARefusedInvoiceHasNoId()
    {
        // A start value other than null tells an id that was passed as null from a callback that
        // never came.
        string? invoice = "not answered";
        status = "f";
        members = """ "iId":"7" """;
        Main.CreatePurchaseInvoice("p1", "", (success, id, _) =>
        {
            invoice = id;
            heard.Add(success);
        });
        WaitForAnswers(1);
        Assert.Equal((false, null), (heard.Single(), invoice));
    }

    [Fact]
    public void ThePurchaserHearsOfAClaimWithoutACashier()
    {
        // The node has to be fetched before its controller is destroyed; the counting one then
        // takes its place there.
        var services = PurchaseController.Instance.Node;
        PurchaseController.Instance.DestroyNow();
        var purchaser = services.Add<CountingPurchaser>();
        members = """ "cBe":5 """;
        Main.ClaimBonus(new(Bonus.BonusTypes.Hourly), (success, _, _) => heard.Add(success));
        WaitForAnswers(1);
        Assert.Equal((true, 1), (heard.Single(), purchaser.Updates));
    }

    /// <summary>
    /// Works before a login too: a missing user or list becomes an empty string, so two such lines
    /// can still be compared.
    /// </summary>
    private static string Stored() => string.Join(' ',
        Store.GetUser()?.GetID(), ExperimentsManager.Instance.GetValue("7"), IMSController.Instance.HasEvents, Store.DailyMissions?.Count,
        Store.ContestsLists.AllContests.Count, Store.InitialRoom, Store.InitialWorldId, Store.Worlds?.Count, Store.HasKavrelMatches);

    private void LogIn(string answer)
    {
        members = answer;
        Main.Login(new("generated-first", "", 2, 1), (success, _) => heard.Add(success), null);
    }

    private void WaitForAnswers(int count) => world.RunUntil(() => heard.Count >= count);

    private sealed class CountingPurchaser : PurchaseController
    {
        public int Updates { get; private set; }

        public override void MakePurchase(string packageId, string loginToken, PurchaseTrackingData purchaseTrackingData) => throw new NotSupportedException();

        public override void UpdatePurchaser(Cashier? newCashier) => Updates++;
    }
}
