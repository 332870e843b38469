using System.Text.Json.Nodes;
using common;
using Engine;
using LocalServer;

namespace Client.Tests;

/// <summary>The game's start against the real server.</summary>
public sealed class ServerStartTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    private TestGame Start()
    {
        var game = world.Join("generated-0123456789abcdef0123456789");
        game.Do(() => game.Host.Templates.Open<DevModePanel>(LoggerController.Instance.Node));
        world.Step();
        return game;
    }

    [Fact]
    public void AChangedSettingHoldsFromTheNextStart()
    {
        using (Start())
        {
            world.Backend.Get<Settings>().Set("Greeting", "hello");
            Assert.Equal("none", LocalDataController.instance.GetSetting("Greeting", "none"));
            Assert.True(LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false));
        }
        using (Start())
            Assert.Equal("hello", LocalDataController.instance.GetSetting("Greeting", "none"));
    }

    [Fact]
    public void ALogSentByThePlayerArrivesWithoutSecrets()
    {
        var host = Start().Host;
        LocalDataController.instance.LoadRemoteConfig(null);
        LoggerController.Write("a line with " + StateController.Instance.GetDeviceId());
        host.Input.KeyDown(KeyCode.F12);
        host.Run(.1);
        host.Click(host.Root.Find("SendLog")!);
        host.Step(.01);
        Assert.Equal("Log Sent", host.Root.GetBelow<AutoMessagePopup>()!.m_message.Content);
        world.RunUntil(() => world.Backend.Get<Testers>().Logs.All.Count > 0);
        var log = Assert.Single(world.Backend.Get<Testers>().Logs.All);
        Assert.Equal("User", log.Type);
        Assert.Contains("a line with generated-01…", log.Text);
        host.Run(2);
        Assert.Null(host.Root.GetBelow<AutoMessagePopup>());
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.Cut)]
    [InlineData(FaultKind.Damage)]
    public void ABrokenServerLeavesTheDefaultsInForce(FaultKind kind)
    {
        world.Faults.Add(new(Target.Web("/settings*"), kind) { Number = 503 });
        Start();
        Assert.False(LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false));
    }

    [Fact]
    public void ASlowServerHoldsUpNothingAndThePanelDoesNotFloodTheLog()
    {
        world.Faults.Add(Fault.Delay(Target.Web(), 600));
        var host = Start().Host;
        Assert.Contains("Event #9", LoggerController.Instance.GetListLog());
        host.Input.KeyDown(KeyCode.F12);
        host.Run(3);
        var panel = host.Root.GetBelow<DevModePanel>()!;
        Assert.Equal(("Kavrels", world.Server.Address, "False"), (panel.m_brand_text.Content, panel.m_server_text.Content, panel.m_setting_text.Content));
        Assert.Matches("^generated-..…$", panel.m_device_text.Content);
        Assert.Single(LoggerController.Instance.GetListLog().Split('\n'), line => line.Contains("ActivateLogFile"));
    }

    [Fact]
    public async Task BadRequestsGetAClearError()
    {
        using var http = new HttpClient();
        async Task<string> Post(string path, string body)
        {
            using var answer = await http.PostAsync(world.Server.Address + path, new StringContent(body, null, "application/json"), TestContext.Current.CancellationToken);
            return $"{(int)answer.StatusCode} {JsonNode.Parse(await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken))!["error"]}";
        }
        Assert.Equal("404 There is no command 'nope'.", await Post("/api/nope", "{}"));
        Assert.StartsWith("400 The body of 'saveLog' is not understood", await Post("/api/saveLog", "[1]"));
        Assert.StartsWith("400 The switches are not understood", await Post(Switches.Path, "{"));
        Assert.StartsWith("400 The switches are not understood", await Post(Switches.Path, "null"));
        Assert.StartsWith("400 POST /funnel: Failed to read parameter", await Post(Funnel.Path, "nonsense"));
        Assert.Equal("405 POST /settings/kavrels: Method Not Allowed", await Post(Settings.PathFor("kavrels"), "{}"));
        Assert.Equal("404 POST /nowhere: Not Found", await Post("/nowhere", "{}"));
    }
}
