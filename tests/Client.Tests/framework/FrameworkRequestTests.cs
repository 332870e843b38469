using System.Text.Json.Nodes;
using Engine;
using Engine.Tests;
using LocalServer;
using rummy.comm;
using Velmora.Bits.Logging;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.VelmoraRestNetworking;

namespace Client.Tests;

public sealed class FrameworkRequestTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly VelmoraRestClient client;
    private readonly List<string> heard = [];

    public FrameworkRequestTests()
    {
        game = world.Join();
        game.LogIn();
        client = game.Do(() =>
        {
            VelmoraRestClient.LoginToken = RummyCommManager.Instance.LoginToken;
            return new VelmoraRestClient(platform.Platform.Current.Servers.Web + "/api");
        });
        client.DuplicateLoginCallback = () => heard.Add("elsewhere");
        client.BannedUserCallback = () => heard.Add("banned");
        client.MaintainanceProcedureCallback = () => heard.Add("maintenance");
        client.ConnectionTimeoutCallback = command => heard.Add("timeout " + command);
        var wasSlow = false;
        client.SlowConnectionCallback = isSlow =>
        {
            if (isSlow != wasSlow)
                heard.Add(isSlow ? "slow" : "quick");
            wasSlow = isSlow;
        };
    }

    public void Dispose() => world.Dispose();

    private void Send(Fault? fault = null, string command = "ims", string? token = null, CancellationToken cancel = default) => game.Do(async () =>
    {
        if (fault != null)
            world.Backend.Faults.Add(fault with { Target = Target.Command(command), Times = 1 });
        var body = new JsonObject { ["eId"] = "25", ["text"] = "שלום <&>" };
        var result = await client.SendRequest(command, body, (success, _) => heard.Add($"delegate {success}"), true, null, null, cancel, token);
        heard.Add($"{command}: {Describe(result)}");
    });

    private static string Describe(Response? result) => result == null ? "null" : $"{result.success?.ToString() ?? "unset"} {result.JsonNode?["eNr"]}".TrimEnd();

    /// <summary>Everything that was heard since the last call, with the errors of the log.</summary>
    private string After(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= .1)
            world.Step(.1);
        heard.AddRange(game.Host.TakeErrors().Select(line => "error " + line.Text.Split(" - ")[^1].Split(':')[0]));
        var text = string.Join(", ", heard);
        heard.Clear();
        return text;
    }

    [Fact]
    public void EveryOutcomeIsToldOnceAndToTheRightListener()
    {
        (Fault? Fault, string Heard)[] outcomes =
        [
            (null, "delegate True, ims: True"),
            (Fault.Error("", 704), "delegate False, ims: False 704"),
            (Fault.Error("", 801), "elsewhere, ims: False"),
            (Fault.Error("", 802), "ims: False"),
            (Fault.Error("", 803), "banned, ims: False"),
            (Fault.Error("", 5002), "maintenance, ims: False"),
            (Fault.Error("", 10101), "ims: False"),
            (Fault.Delay("", 8), "slow, quick, delegate True, ims: True"),
            // The faults strike once, so a second try would succeed.
            (Fault.Missing(""), "ims: null, error Failed ims request"),
            (Fault.Damage(""), "ims: False, error Cannot parse response for command ims"),
            (Fault.Silence(""), "slow, timeout ims, ims: null"),
        ];
        foreach (var (fault, expected) in outcomes)
        {
            Send(fault);
            Assert.Equal(expected, After(35));
        }
        client.SetTimeout(90);
        Send(Fault.Delay("", 70));
        Assert.EndsWith("delegate True, ims: True", After(75));
    }

    [Fact]
    public void ACancelEndsTheCheckForASlowConnectionButATimeOutDoesNot()
    {
        Send(Fault.Silence(""));
        Assert.Equal("slow", After(6));
        game.Do(client.CancelSendRequest);
        Assert.Equal("quick, ims: null", After(35));

        using var caller = new CancellationTokenSource();
        Send(Fault.Silence(""), cancel: caller.Token);
        After(1);
        game.Do(caller.Cancel);
        Assert.Equal("ims: null", After(35));

        client.ShortTimeoutCommands.Add("ims");
        client.SetShortTimeout(2);
        Send(Fault.Silence(""));
        Assert.Equal("ims: null", After(3));
        Assert.Equal("slow, timeout ims", After(30));

        game.Host.Time.Scale = 0;
        Send(Fault.Silence(""));
        Assert.Equal("quick, ims: null, error Failed ims request", After(35));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACancelStillCountsWhileTheAnswerIsBeingParsed(bool byToken)
    {
        using var caller = new CancellationTokenSource();
        Send(cancel: caller.Token);
        world.RunUntil(() => client.Last_communication > 0);
        Assert.Empty(heard);
        game.Do(byToken ? caller.Cancel : client.CancelSendRequest);
        Assert.Equal("ims: null", After(1));
    }

    [Fact]
    public void OfTwoRequestsOnTheirWayOnlyTheLatestIsCancelledOrBlamed()
    {
        world.Backend.Faults.Add(Fault.Delay(Target.Command("ims"), 2));
        Send(Fault.Error("", 704));
        Send(command: "reconnect");
        Assert.Equal("delegate True, reconnect: True, ims: unset 704", After(3));

        Send();
        Send(Fault.Silence(""), "reconnect");
        Assert.Equal("", After(1));
        game.Do(client.CancelSendRequest);
        Assert.Equal("reconnect: null, delegate True, ims: True", After(3));

        client.ErrorIgnoreCommands.Add("reconnect");
        Send(Fault.Error("", 704));
        Send(Fault.Error("", 801), "reconnect");
        Assert.Equal("reconnect: False, delegate False, ims: False 704", After(3));
    }

    [Fact]
    public void TokenAndSigningConstantAreThoseOfTheGame()
    {
        var token = game.Do(() => VelmoraRestClient.LoginToken);
        Assert.Null(world.Join("other").Do(() => VelmoraRestClient.LoginToken));
        game.Do(VelmoraRestClient.InvalidateLoginToken);
        Send();
        Send(token: token);
        Assert.Equal("ims: null, delegate True, ims: True", After(1));
        game.Do(() => VelmoraRestClient.SigningConstant = "0123456789abcdef");
        Send(token: token);
        Assert.Equal($"delegate False, ims: False {Answers.BadSignature}", After(1));
    }
}

public sealed class FrameworkWireTests
{
    [Theory]
    [InlineData("play", """{"play":{"sts":"s"}}""", "True delegate", "")]
    [InlineData("play", """{"play":{}}""", "False delegate", "Response 'play' is empty")]
    [InlineData("play", """{"other":{"sts":"S"}}""", "False delegate", "Response 'play' is empty")]
    [InlineData("claimBonus", """{"claimBonus":{}}""", "False delegate", "")]
    [InlineData("play", """{"play":[1]}""", "False delegate", "")]
    [InlineData("play", "[1]", "False", "Cannot parse response for command play:\n[1]")]
    public async Task ARequestWithoutBodyOrTokenGoesOutAndOddAnswersFail(string command, string answer, string outcome, string error)
    {
        // The header claims a packing that the body doesn't have.
        using var server = new LoopbackServer(call => call.Answer(answer, "Content-Encoding: gzip"));
        using var run = new GameRun();
        var client = new VelmoraRestClient(server.Address);
        client.SetTimeout(3600);
        var called = "";
        var sending = run.Host.Do(() => client.SendRequest(command, null, (_, _) => called = " delegate", false, "", new Dictionary<string, string> { ["a"] = "x,y" }));
        run.Host.RunUntil(() => sending.IsCompleted, "the answer");
        Assert.Equal(outcome, (await sending)!.Success + called);
        Assert.Equal(error, string.Concat(run.Host.TakeErrors().Select(line => line.Text.Split(" - ")[^1])));
        var call = server.Calls.Single();
        Assert.Equal(($"POST //{command}?a=x,y HTTP/1.1", ""), (call.Line, call.Body));
        Assert.Equal(["Accept-Encoding", "Cache-Control", "Content-Length", "Content-Type", "Host"], call.Headers.Select(header => header.Split(':')[0]).Order());
    }

    [Fact]
    public void TheLogFollowsItsConfigurationFile()
    {
        using var run = new GameRun();
        using var folder = new TemporaryFolder();
        var lines = new List<string>();
        run.Host.Log.Written += line => lines.Add($"{line.Level}: {line.Text}");
        var log = new VelmoraLogger(typeof(VelmoraRestClient));
        var time = run.Host.Time.Now.LocalDateTime.ToString("dd'/'MM'/'yyyy HH:mm:ss:fff");
        log.Info("unseen");
        log.Warn("100%m", line: 7);
        Assert.Equal([$"Warning: {time} - WARN  - VelmoraRestClient:7 - 100%m"], lines);

        var file = Path.Combine(Directory.CreateDirectory(folder.Path).FullName, "log.xml");
        VelmoraConsoleLogLoader.ReadResource().Save(file);
        var editor = new VelmoraLogXML(file);
        editor.SetLoggingLevel("DEBUG");
        editor.AddAppender("Second", typeof(EngineConsoleAppender).FullName!);
        VelmoraConsoleLogLoader.Configure(editor.AddAppender("Second", "Ignored"));
        VelmoraConsoleLogLoader.Configure(editor.AddAppender("Third", "System.Object"));
        Assert.Contains("'System.Object' is no class of appenders", run.Host.TakeErrors().Single().Text);
        lines.Clear();
        log.Debug("twice", line: 8);
        Assert.Equal(Enumerable.Repeat($"Info: {time} - DEBUG - VelmoraRestClient:8 - twice", 2), lines);
    }
}
