/*
 * Checks what becomes of a request when the line or the server fails: how often it is sent, who
 * hears of the end, and that nothing is paid twice. A separate client talks to the local server
 * through a list of faults that cut, delay, silence or damage what passes. Callbacks and ends of
 * requests write short texts into one shared list, and the tests compare these. Time moves only
 * while the host runs, so the waits are game seconds. Most outcomes depend on the token, so a test
 * logs in first unless it is about having none.
 */
using System.Text.Json.Nodes;
using common;
using common.comm;
using common.utils;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class RestClientTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly List<string> told = [];
    private readonly RestClient client;

    /// <summary>
    /// The client under test is a second one, beside that of the game, so that its callbacks can
    /// write to the list instead of opening the game's notices.
    /// </summary>
    public RestClientTests()
    {
        game = world.Join();
        client = new Node(LocalDataController.instance.Node).Add<RestClient>();
        client.SigningConstant = MultiAppManager.AppModel!.SigningConstant;
        client.NetworkErrorCallback += error => told.Add($"network error: {error.Command}");
        client.ConnectionTimeoutCallback += command => told.Add($"time-out: {command}");
        client.DuplicateLoginCallback += () => told.Add("duplicate login");
        client.BannedUserCallback += () => told.Add("banned");
        client.MaintainanceProcedureCallback += () => told.Add("maintenance");
        Host.Step(.01);
    }

    public void Dispose() => world.Dispose();

    private HeadlessHost Host => game.Host;

    private FaultList Faults => world.Faults;

    /// <summary>
    /// Without always, the request has just the plain callback, which isn't called for a lost
    /// answer or a session that is over. With it, Ended hears of those too, with a reason. The note
    /// ends with the contest id and the balance if the answer has them: "claimMissionPrize
    /// done63480" is a success with cBe 63480.
    /// </summary>
    private void Send(string command, JsonObject? body = null, bool signed = false, string name = "", bool always = false, bool isQuiet = false)
    {
        client.SendRequest(new(command, body ?? [], Completed, signed) { Ended = always ? End : null, IsQuiet = isQuiet, NeedsNoToken = command == "login" });

        void Completed(bool success, JsonNode? answer) => End(success, answer, null);

        void End(bool success, JsonNode? answer, NoAnswer? reason) =>
            told.Add($"{command}{name} {(success ? "done" : $"failed {reason}".TrimEnd())}{answer.Member("ctId")}{answer.Member("cBe")}");
    }

    /// <summary>
    /// The note holds success, balance and reason. "claimed False " with nothing behind it is
    /// therefore a refusal by the server, while "claimed False Lost" had no answer.
    /// </summary>
    private void ClaimBonus() => client.SendRequest(new("claimBonus", new() { ["bTe"] = 1 }, SignRequest: true)
    {
        Tries = Tries.AsClaim,
        Ended = (success, answer, reason) => told.Add($"claimed {success} {answer.Member("cBe")}{reason}"),
    });

    /// <summary>
    /// Counts the notes since the test began or last cleared them, not those since the previous
    /// wait.
    /// </summary>
    private void Wait(int events) => world.RunUntil(() => told.Count >= events, what: $"{events} events after {string.Join(", ", told)}");

    private void LogIn(string device = "generated-1")
    {
        client.SendRequest(new("login", new() { ["dId"] = device, ["aSId"] = 1 }, Take) { NeedsNoToken = true });
        // Remove is true once the note is there and takes it out again, so a login leaves no trace
        // in the list.
        world.RunUntil(() => told.Remove("in"));

        void Take(bool success, JsonNode? answer)
        {
            client.Login_token = answer.Member("plr").Text("lTn");
            told.Add("in");
        }
    }

    [Fact]
    public void ALostAnswerIsAskedForAgainAndNothingIsPaidTwice()
    {
        world.Backend.Get<Missions>().LeavePrize = true;
        LogIn(SamplePlayer.Device);
        // The server carries out the request and only its answer is lost. One loss is made good by
        // the second try, without any notice.
        Faults.Add(Fault.CutAfter(Target.Command(), times: 1));
        Send("claimMissionPrize", new() { ["mId"] = 1 }, signed: true);
        Wait(1);
        Assert.Equal(["claimMissionPrize done63480"], told);
        Assert.False(client.HasRetryCommand);
        // Both tries lose their answer now, so the player gets a network error and the request is
        // kept. Sent again, it is refused, because the prize of mission 1 was paid to the first
        // claim.
        Faults.Add(Fault.CutAfter(Target.Command(), times: 2));
        Send("claimMissionPrize", new() { ["mId"] = 1 }, signed: true);
        Wait(2);
        Assert.Equal("network error: claimMissionPrize", told[^1]);
        client.SendRequestAgain();
        Wait(3);
        Assert.Equal("claimMissionPrize failed", told[^1]);
        Assert.Single(Host.TakeErrors());
    }

    [Fact]
    public void AClaimIsTheSameUntilItHasAnAnswer()
    {
        LogIn();
        // Without a number of times the fault stays until it is cleared, so no try can get an
        // answer.
        Faults.Add(Fault.CutAfter(Target.Command()));
        ClaimBonus();
        Wait(1);
        Faults.Clear();
        // The second press comes while the first is on its way, and each has its own answer.
        ClaimBonus();
        ClaimBonus();
        Wait(3);
        ClaimBonus();
        Wait(4);
        // The bonus of 5,000 raises 25,000 to 30,000 once, although the first claim was already
        // carried out unseen and two more followed. After an answer the next press is a new claim,
        // which the server refuses.
        Assert.Equal(["claimed False Lost", "claimed True 30000", "claimed True 30000", "claimed False "], told);
    }

    /// <summary>After a change of network, no answer can come on the old connection. Whoever claims something tells the player of a failure himself.</summary>
    [Theory]
    [InlineData(1, "claimed True 30000")]
    [InlineData(2, "claimed False Lost")]
    public void AClaimWhoseConnectionHasDiedIsSentAgain(int times, string end)
    {
        LogIn();
        Faults.Add(Fault.Silence(Target.Command(), times) with { After = true });
        ClaimBonus();
        // Long enough for both tries to run out. One silent answer leaves the second try to
        // succeed, two end the claim as lost, and in both cases there is exactly one note.
        Host.Run(30.5);
        Assert.Equal([end], told);
    }

    [Fact]
    public void AClaimIsAlsoPaidByASlowServer()
    {
        LogIn();
        Faults.Add(Fault.Delay(Target.Command(), 20) with { After = true });
        // The answer takes 20 seconds, yet the claim has to end as paid, and once only, within the
        // 45 seconds that follow.
        ClaimBonus();
        Host.Run(45);
        Assert.Equal(["claimed True 30000"], told);
    }

    /// <summary>
    /// Twice repeats one loss quietly and reports the second. UntilAnswered also keeps quiet about
    /// the first loss, so four losses give three notes of Delayed before the answer.
    /// </summary>
    [Theory]
    [InlineData(Tries.Once, 1, "Lost")]
    [InlineData(Tries.Twice, 1, "done")]
    [InlineData(Tries.Twice, 2, "network error, Lost")]
    [InlineData(Tries.UntilAnswered, 4, "Delayed, Delayed, Delayed, done")]
    public void ALostRequestIsSentAsOftenAsItsSenderWishes(Tries tries, int losses, string told)
    {
        // The parameter told hides the field of that name here; the notes of this test go into
        // heard instead.
        LogIn();
        var heard = new List<string>();
        client.NetworkErrorCallback += _ => heard.Add("network error");
        Faults.Add(Fault.Cut(Target.Command(), losses));
        client.SendRequest(new("getContests", []) { Tries = tries, Ended = (_, _, reason) => heard.Add(reason is { } why ? $"{why}" : "done") });
        Host.Run(60);
        Assert.Equal(told, string.Join(", ", heard));
        Host.TakeErrors();
    }

    [Fact]
    public void EachRequestHasItsOwnAnswerAndItsOwnSecondTry()
    {
        LogIn();
        // Both arrive before either answer gets lost.
        Faults.Add(Fault.Delay(Target.Web(), .2));
        // The two losses fall on the two first answers, one for each request. The contest ids 10
        // and 20 then show that each second try brought its own answer; sorting makes the order of
        // arrival irrelevant.
        Faults.Add(Fault.CutAfter(Target.Command(), times: 2));
        Send("getContestsLeaderBoard", new() { ["ctId"] = 10 }, name: " 1");
        Send("getContestsLeaderBoard", new() { ["ctId"] = 20 }, name: " 2");
        Wait(2);
        Assert.Equal(["getContestsLeaderBoard 1 done10", "getContestsLeaderBoard 2 done20"], told.Order());
    }

    [Fact]
    public void AFailedRequestWaitsToBeSentAgainWhateverComesBetween()
    {
        LogIn();
        Faults.Add(Fault.CutAfter(Target.Command(), times: 2));
        Send("reconnect");
        Wait(1);
        // A quiet request that succeeds in between must not push out the kept one.
        Send("getContests", isQuiet: true);
        Wait(2);
        (var token, client.Login_token) = (client.Login_token, RestClient.INVALID_LOGIN_TOKEN);
        // Without a valid token this one isn't sent, isn't noted and must not take the place of
        // the kept reconnect either.
        Send("getChallenges");
        client.Login_token = token;
        client.SendRequestAgain();
        Wait(3);
        Assert.Equal(["network error: reconnect", "getContests done", "reconnect done"], told);
        Assert.Single(Host.TakeErrors());
    }

    /// <summary>A poor line takes several requests at once, and only the last of their notices stays on the screen.</summary>
    [Fact]
    public void TryAgainSendsEverythingThatWasLost()
    {
        LogIn();
        // Each fault names its command, so both tries of both requests are lost and getContests
        // passes untouched.
        Faults.Add(Fault.Cut(Target.Command("getChallenges"), times: 2));
        Faults.Add(Fault.Cut(Target.Command("reconnect"), times: 2));
        Send("getChallenges");
        Send("reconnect");
        Wait(2);
        Send("getContests");
        Wait(3);
        client.SendRequestAgain();
        // The first call has already taken everything that was kept, so the second must not send
        // anything twice.
        client.SendRequestAgain();
        Host.Run(5);
        Assert.Equal(["getChallenges done", "getContests done", "reconnect done"], told.Where(line => line.EndsWith("done")).Order());
        Assert.False(client.HasRetryCommand);
        Host.TakeErrors();
    }

    [Fact]
    public void ALateAnswerIsNotTakenForThatOfTheNextPlayer()
    {
        LogIn();
        // The server handles these requests at once but holds the answers for 3 seconds, so they
        // arrive after the next login.
        Faults.Add(Fault.Delay(Target.Command("get*"), 3) with { After = true });
        Send("getContests", always: true);
        // Told of a failure, it would report a network error to the player who has just logged in.
        Send("getChallenges");
        LogIn(SamplePlayer.Device);
        // He needn't wait for it either.
        Host.Run(.1);
        Assert.Equal(["getContests failed SessionOver"], told);
        // By now the late answers have come in, and they must not add a note.
        Host.Run(4);
        Assert.Single(told);
        Assert.False(client.HasRetryCommand);
    }

    [Fact]
    public void WhoeverGoesOnWithoutAnAnswerIsNotKeptWaitingByASecondTry()
    {
        LogIn();
        // The fault strikes once, so a second try would have ended in "done".
        Faults.Add(Fault.CutAfter(Target.Command("getContests"), times: 1));
        Send("getContests", isQuiet: true);
        Wait(1);
        Assert.Equal(["getContests failed"], told);
    }

    /// <summary>Otherwise a button would stay locked, or an old end would unlock the one of the next request.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void WhateverGoesWrongEachRequestEndsOnce(int seed)
    {
        // The fixed seed repeats the same run, so a failure can be followed step by step.
        var random = new Random(seed);
        var ends = new List<(Tries Tries, List<string> Heard)>();
        LogIn();
        for (var step = 0; step < 200; step++)
        {
            // Of 8 numbers, 4 to 7 send a request. A 3 begins a login in one case out of four and
            // otherwise falls through to sending, so about 19 steps in 32 send something.
            switch (random.Next(8))
            {
                case 0:
                    Faults.Clear();
                    break;
                case 1:
                    Faults.Add(NextFault());
                    break;
                case 2:
                    client.SendRequestAgain();
                    break;
                case 3 when random.Next(4) == 0:
                    BeginLogin();
                    break;
                default:
                    SendAny();
                    break;
            }
            Host.Run(random.NextDouble() * 4);
        }
        Faults.Clear();
        // Delays last up to 34 seconds, so what is still under way can end here. The login after
        // it ends the requests that are kept for the player, which would otherwise have no last
        // note.
        Host.Run(35);
        BeginLogin();
        Host.Run(5);

        Assert.All(ends, request =>
        {
            var heard = string.Join(' ', request.Heard);
            // The player may have a lost one sent again.
            var sooner = request.Tries switch { Tries.UntilAnswered => "Delayed", Tries.Twice => "Lost", _ => null };
            Assert.True(request.Heard.Count > 0 && request.Heard.SkipLast(1).All(end => end == sooner) && request.Heard[^1] != "Delayed", $"{request.Tries}: {heard}");
        });
        Assert.False(client.HasRetryCommand);
        Host.TakeErrors();

        void SendAny()
        {
            // The number becomes one of the four ways of trying. A claim picks bonus 1 or 2, so
            // the same claim is often pressed again while an earlier one is open.
            var tries = (Tries)random.Next(4);
            var heard = new List<string>();
            ends.Add((tries, heard));
            var (command, body) = tries == Tries.AsClaim ? ("claimBonus", new JsonObject { ["bTe"] = random.Next(1, 3) }) : ("getContests", []);
            client.SendRequest(new(command, body, SignRequest: true) { Tries = tries, Ended = (_, _, reason) => heard.Add(reason is { } why ? $"{why}" : "answered") });
        }

        void BeginLogin()
        {
            client.SendRequest(new("login", new() { ["dId"] = "generated-1", ["aSId"] = 1 }, TakeToken) { NeedsNoToken = true });
            // The token is dropped right after sending, so requests made before the login is
            // answered count as being without a session.
            client.Login_token = RestClient.INVALID_LOGIN_TOKEN;
        }

        void TakeToken(bool success, JsonNode? answer) => client.Login_token = answer.Member("plr").Text("lTn");

        // The upper bound of Next is left out: Next(1, 6) gives 1 to 5 times.
        Fault NextFault() => random.Next(6) switch
        {
            0 => Fault.Cut(Target.Command(), random.Next(1, 6)),
            1 => Fault.CutAfter(Target.Command(), random.Next(1, 6)),
            2 => Fault.Silence(Target.Command(), random.Next(1, 4)),
            3 => Fault.Damage(Target.Command(), random.Next(1, 4)),
            4 => Fault.Error(Target.Command(), random.Next(2) == 0 ? 802 : 5002, times: 1),
            _ => Fault.Delay(Target.Command(), random.Next(1, 35), random.Next(1, 6)),
        };
    }

    [Fact]
    public void OnlyALoginPassesWithoutAValidToken()
    {
        client.Login_token = RestClient.INVALID_LOGIN_TOKEN;
        Send("getContests");
        Send("getContests", name: " always", always: true);
        // The refusal comes at once, without running the host. Only the request with Ended hears
        // of it, and neither is kept for another try.
        Assert.Equal(["getContests always failed SessionOver"], told);
        Assert.False(client.HasRetryCommand);
        told.Clear();
        Faults.Add(Fault.Error(Target.Command(), 5002));
        Send("login", new() { ["dId"] = "generated-1" });
        Wait(1);
        Assert.Equal(["maintenance"], told);
        Faults.Clear();
        // Maintenance ended the login without a failure note, so it is still kept and can be sent
        // again.
        client.SendRequestAgain();
        Wait(2);
        Assert.Equal("login done", told[^1]);
    }

    [Theory]
    [InlineData(801, "duplicate login")]
    [InlineData(803, "banned")]
    [InlineData(5002, "maintenance")]
    [InlineData(802, null)]
    [InlineData(10101, null)]
    [InlineData(704, "getContests failed")]
    public void ErrorsOfTheAccountAreToldToThePlayer(int number, string? notice)
    {
        LogIn();
        Faults.Add(Fault.Error(Target.Command(), number));
        Send("getContests");
        // Counting notes would not work here, because two of the errors add none.
        world.RunUntil(() => !client.HasRetryCommand);
        Assert.Equal(notice == null ? [] : [notice], told);
    }

    [Fact]
    public void ASlowServerIsToldAndGivenUpInTheEnd()
    {
        LogIn();
        client.SlowConnectionCallback += isSlow => told.Add(isSlow ? "slow" : "not slow");
        // The features' server has no notice that sends the request again.
        client.IsGlb = true;
        Faults.Add(Fault.Delay(Target.Web(), 1000));
        // The client first says "not slow" as the request goes out, then "slow" somewhere between
        // 4.9 and 29.9 seconds. It gives up between 29.9 and 30.1 seconds, with the time-out noted
        // before the failure.
        Send("getContests");
        Host.Run(4.9);
        Assert.Equal(["not slow"], told);
        Host.Run(25);
        Assert.Equal(["not slow", "slow"], told);
        Host.Run(.2);
        Assert.Equal(["time-out: getContests", "getContests failed"], told[2..]);
    }

    [Fact]
    public void ForeignAnswersCountAsNone()
    {
        LogIn();
        Faults.Add(Fault.Damage(Target.Web()));
        Send("getContests", always: true);
        // A damaged answer is treated like a lost one: first the network error, then the end with
        // Lost.
        Wait(2);
        Assert.Equal(["network error: getContests", "getContests failed Lost"], told);
        Assert.Equal(3, Host.TakeErrors().Count);
        Faults.Clear();
        // A token the server doesn't know leads to the popup instead of a network error, though
        // the request still ends with a note.
        client.Login_token = "stolen";
        Send("getContests");
        Wait(3);
        Assert.True(PopupManager.Instance.IsPopupOfTypeShown<DisconnectPopup>());
        Assert.Single(Host.TakeErrors());
    }

    [Theory]
    [InlineData("Cookie", null)]
    [InlineData("Cookie", "lt=another")]
    [InlineData("Auth-Token", null)]
    [InlineData("Digest", null)]
    [InlineData("utp", "2")]
    public void TheServerPaysNothingWhenAHeaderIsWrong(string header, string? value)
    {
        LogIn();
        const string Body = """{ "bTe": 1 }""";
        // Composed by hand, since the client would not send a faulty header. The signature covers
        // Body, so the same text has to be signed and sent.
        WebMessage Claim() => RestEnvelope.Compose(
            client.APIServerUrl + "//claimBonus", Body, client.Login_token, 1, RestEnvelope.CreateSignature(Body, client.SigningConstant!, 1), isResend: false);
        long CoinsAfter(WebMessage claim)
        {
            // Goes round the client straight to the web layer, then reads the coins from the
            // server's own data, so no answer has to be believed.
            var request = Host.Web.Send(claim);
            world.RunUntil(() => request.IsDone);
            return world.Backend.Visit(1001, visit => visit.Player.Coins);
        }
        var wrong = Claim();
        wrong.Headers.Remove(header);
        if (value != null)
            wrong.Headers[header] = value;
        // The tuple is evaluated from left to right: the wrong claim leaves 25,000, and the sound
        // one then pays 5,000. That shows the header alone made the difference.
        Assert.Equal((25_000, 30_000), (CoinsAfter(wrong), CoinsAfter(Claim())));
    }

    [Fact]
    public void SignaturesAndPlayersAreCheckedAndNoLogHoldsWhatOpensAnAccount()
    {
        var log = new List<string>();
        // Listens before the login, because its request and answer are what could carry the token
        // and the device id.
        Host.Log.Written += line => log.Add(line.Text);
        LogIn();
        // Without this line the next check would also pass on an empty log.
        Assert.Contains(log, line => line.StartsWith("Response 'login' received: "));
        Assert.DoesNotContain(log, line => line.Contains(client.Login_token!) || line.Contains("generated-1"));
        // Three claims, each wrong in one way: no signature, another player's id under a good
        // signature, and a signature made with another constant.
        Send("claimBonus", new() { ["bTe"] = 1 });
        Send("claimBonus", new() { ["bTe"] = 1, ["uId"] = 5 }, signed: true);
        client.SigningConstant = "another";
        Send("claimBonus", new() { ["bTe"] = 1 }, signed: true);
        Wait(3);
        Assert.All(told, line => Assert.Equal("claimBonus failed", line));
        // The balance is read on the server, since a failed answer alone would not show that
        // nothing was paid.
        Assert.Equal(25_000, world.Backend.Visit(1001, visit => visit.Player.Coins));
    }
}
