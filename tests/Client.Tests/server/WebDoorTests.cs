using System.Text.Json.Nodes;
using LocalServer;

namespace Client.Tests;

/// <summary>What the server lets in from the web, and the faults that it plays there.</summary>
public sealed class WebDoorTests
{
    private const string Claim = """{"bTe":1}""";

    [Fact]
    public async Task ForeignPagesGetNothing()
    {
        await using var server = await BareServer.Start();
        const string Maintenance = """{"accounts.maintenance":true}""";
        foreach (var origin in new[] { "https://pages.example", "null", "http://127.0.0.1:1" })
            Assert.StartsWith("403", await server.Send("POST", Switches.Path, Maintenance, ("Origin", origin)));
        Assert.StartsWith("403", await server.Send("POST", "/api/login", """{"dId":"ann"}""", ("Host", "127.0.0.1.pages.example")));
        Assert.Equal((false, null), (server.Backend.Get<Accounts>().Maintenance, server.Backend.FindPlayer(1001)));
        Assert.StartsWith("200", await server.Send("POST", Switches.Path, Maintenance, ("Origin", server.Server.Address)));
    }

    [Fact]
    public async Task HugeAndTwistedBodiesAreRefusedAndKeptLogsAreShort()
    {
        await using var server = await BareServer.Start();
        static string Log(int length) => $$"""{"tId":"User","lDa":"{{new string('x', length)}}end"}""";
        Assert.StartsWith("413", await server.Send("POST", "/api/saveLog", Log(Server.LongestBody), ("Expect", "100-continue")));
        Assert.StartsWith("200", await server.Send("POST", "/api/saveLog", Log(2 * ReceivedLogs.LongestText)));
        var kept = Assert.Single(server.Backend.Get<Testers>().Logs.All).Text;
        Assert.Equal((ReceivedLogs.LongestText, "xend"), (kept.Length, kept[^4..]));

        var token = server.LogIn("ann");
        var nested = string.Concat(Enumerable.Repeat("""{"a":""", 62)) + "1" + new string('}', 62);
        string[] avatars = [nested, "[1]", """{"n":"\ud800"}""", """{"n":"a","n":"b"}""", $$"""{"d":"{{new string('x', 5000)}}"}"""];
        foreach (var avatar in avatars)
            Assert.Matches("not understood|\"F\"", (await server.Command(token, "updateUserInfo", $$"""{"avr":{{avatar}}}""")).ToString());
        Assert.Null(server.Backend.Get<Accounts>().LogIn("ann")["plr"]!["avr"]);
    }

    [Fact]
    public async Task WhatIsKeptAndWhatOneRequestMayAskHaveALimit()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        var tooLong = new string('x', 201);
        foreach (var id in new[] { $"\"dId\":\"{tooLong}\"", $"\"dId\":\"bob\",\"eUy2\":\"{tooLong}\"" })
            Assert.Contains("at most 200 characters", await server.Send("POST", "/api/login", $"{{{id}}}"));
        Assert.Null(server.Backend.FindPlayer(1002));

        const string Account = "\"device\":\"ann\"";
        await server.Send("POST", "/game-center/sign-in", $"{{{Account}}}");
        Assert.StartsWith("200", await server.Send("POST", "/game-center/progress", $"{{{Account},\"id\":\"first-win\",\"percent\":50}}"));
        Assert.StartsWith("400", await server.Send("POST", "/game-center/progress", $"{{{Account},\"id\":\"{tooLong}\",\"percent\":50}}"));

        async Task<string> Keep(string key, int length) =>
            (await server.Command(token, "clientcache/set", $$"""{"key":"{{key}}","value":"{{new string('x', length)}}"}"""))["sts"]!.ToString();
        Assert.Equal("S S F S", $"{await Keep("a", 40_000)} {await Keep("b", 40_000)} {await Keep("c", 40_000)} {await Keep("b", 10)}");

        var many = string.Join(',', Enumerable.Range(1, 101).Select(count => $"\"{new string('/', count)}clientcache/getAll\":{{}}"));
        Assert.Contains("at most 100", (await server.Command(token, "multirequests/getMultiRequests", $"{{\"mRs\":{{{many}}}}}")).ToString());
    }

    [Theory]
    [InlineData(true, 7, "200")]
    [InlineData(false, 25_000, "403")]
    public async Task OnlyTestModeHasSwitchesAndAdminCommands(bool isTestMode, long coins, string status)
    {
        await using var server = await BareServer.Start(isTestMode: isTestMode);
        var token = server.LogIn("ann");
        await server.Command(token, "admin//updateCoins", """{"cos":8}""");
        await server.Command(token, "multirequests/getMultiRequests", """{"mRs":{"admin//updateCoins":{"cos":7}}}""");
        Assert.Equal(coins, server.CoinsOf(1001));
        Assert.StartsWith(status, await server.Send("POST", Switches.Path, """{"accounts.maintenance":true}"""));
        Assert.Equal(isTestMode, server.Backend.Get<Accounts>().Maintenance);
        Assert.Equal("S", (await server.Command(token, "revokeUser"))["sts"]!.ToString());
    }

    [Fact]
    public async Task APlayersVideosAreNotForWhoeverKnowsHisId()
    {
        await using var server = await BareServer.Start();
        var replaced = server.LogIn("ann");
        var token = server.LogIn("ann");
        Task<string> Show(string token) => server.Send("POST", "/adverts/show", """{"userId":"1001","isRewarded":true}""", ("Auth-Token", token));
        Assert.StartsWith("401", await Show(""));
        Assert.StartsWith("401", await Show(replaced));
        Assert.StartsWith("200", await Show(token));
    }

    private sealed class Lottery : Feature
    {
        [Switch("The next line that wins.")]
        public int? Line { get; set; }

        [Switch("The player with this id wins at once.")]
        public void Win(int playerId) => Backend.Visit(playerId, visit => visit.Give(new() { Coins = 1 }));
    }

    [Fact]
    public async Task SwitchesAreListedSetAndResetAndAMistakeChangesNothing()
    {
        var lottery = new Lottery();
        await using var server = await BareServer.Start(lottery);
        server.LogIn("ann");
        const string Good = """{"lottery.line":3,"lottery.win":1001,"faults":[{"target":"web:*","kind":"error","number":503}]}""";
        var answer = await server.Send("POST", Switches.Path, Good);
        Assert.Equal(["lottery.line", "lottery.win", "faults"], JsonNode.Parse(answer["200 ".Length..])!.AsObject().Select(each => each.Key));
        string[] mistakes =
        [
            """ "lottery.lime":1 """,
            """ "accounts.maintenance":"yes" """,
            """ "faults":[{"target":"login","kind":"cut"}] """,
            """ "faults":[{"target":"web:*","kind":"delay"}] """,
            """ "faults":[{"target":"web:*","kind":"error","number":803}] """,
            """ "faults":[{"target":"web:*","kind":"cut","time":1}] """,
            """ "faults":[{"kind":"cut"}] """,
        ];
        foreach (var mistake in mistakes)
            Assert.StartsWith("400", await server.Send("POST", Switches.Path, $$"""{"lottery.line":4,{{mistake}}}"""));
        var list = JsonNode.Parse((await server.Send("GET", Switches.Path))[4..])!;
        Assert.Equal("""{"value":3,"about":"The next line that wins."}""", list["lottery.line"]!.ToJsonString());
        Assert.Equal((503, 25_001), ((int)list["faults"]![0]!["number"]!, server.CoinsOf(1001)));
        Assert.StartsWith("503", await server.Send("GET", Funnel.Path));
        await server.Send("DELETE", Switches.Path);
        Assert.Equal((null, "200 []"), (lottery.Line, await server.Send("GET", Funnel.Path)));
    }

    [Theory]
    [InlineData(FaultKind.Missing, false, "404")]
    [InlineData(FaultKind.Error, false, "500")]
    [InlineData(FaultKind.Damage, false, "200 <html>")]
    [InlineData(FaultKind.Damage, true, "200 1234$")]
    [InlineData(FaultKind.Cut, false, "cut")]
    public async Task AFaultStrikesOnlyItsContentAndOnlySoOften(FaultKind kind, bool after, string outcome)
    {
        await using var server = await BareServer.Start();
        server.Server.Hosted.Put("kavrels/Test/a.txt", "12345678");
        server.Server.Hosted.Put("kavrels/b.txt", "other");
        server.Backend.Faults.Add(new(Target.Content("*/Test/*"), kind) { Times = 2, Number = 500, After = after });
        async Task<string> Get(string path)
        {
            try { return await server.Send("GET", "/content/kavrels/" + path); }
            catch (HttpRequestException) { return "cut"; }
        }
        Assert.Equal("200 other", await Get("b.txt"));
        Assert.Matches("^" + outcome, await Get("Test/a.txt"));
        Assert.Matches("^" + outcome, await Get("Test/a.txt?v=2"));
        Assert.Equal("200 12345678", await Get("Test/a.txt"));
    }

    [Fact]
    public async Task ALostAnswerWaitsForItsRetryLongerThanASentOne()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        server.Backend.Faults.Add(Fault.Cut(Target.Command("claimBonus"), times: 1));
        server.Backend.Faults.Add(Fault.CutAfter(Target.Command("claimBonus"), times: 1));
        foreach (var coins in new[] { 25_000, 30_000 })
        {
            await Assert.ThrowsAsync<HttpRequestException>(() => server.Command(token, "claimBonus", Claim));
            Assert.Equal(coins, server.CoinsOf(1001));
        }
        server.Clock.Advance(TimeSpan.FromMinutes(30));
        Assert.Equal("30000", (await server.Command(token, "claimBonus?retry=1", Claim))["cBe"]?.ToString());
        server.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.Equal("F", (await server.Command(token, "claimBonus?retry=1", Claim))["sts"]!.ToString());
    }

    [Fact]
    public async Task ARetriedQuestionGetsNoOlderAnswer()
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        async Task<string?> Ask(string path) => (await server.Command(token, path))["cachedData"]?.ToJsonString();
        Assert.Equal("{}", await Ask("clientcache/getAll"));
        await server.Command(token, "clientcache/set", """{"key":"tU","value":3}""");
        Assert.Equal("""{"tU":3}""", await Ask("clientcache/getAll?retry=1"));

        // The report of a match is asked for in the same words as that of the match before.
        server.Backend.Visit(1001, visit => visit.Player.Level = 20);
        foreach (var report in new[] { "piggy/getPiggy", "piggy/endGameSingle", "piggy/endGameSingle?retry=1" })
        {
            server.Backend.Visit(1001, visit => visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 2_500)));
            var answer = await server.Command(token, report);
            Assert.Equal(server.Backend.Visit(1001, visit => $"{visit.Player.Of<Piggy>().Coins}"), $"{answer["pTCs"] ?? answer["cBe"]}");
        }
    }
}
