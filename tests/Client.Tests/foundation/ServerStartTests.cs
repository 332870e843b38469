using System.Text.Json.Nodes;
using common;
using Engine;
using LocalServer;
using platform;
using rummy;

namespace Client.Tests;

/// <summary>The game's start against the real server.</summary>
public sealed class ServerStartTests : IAsyncLifetime
{
    private readonly TemporaryFolder folder = new();
    private Server server = null!;

    public async ValueTask InitializeAsync() => server = await Server.Start(new(folder.Path) { IsTestMode = true });

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        folder.Dispose();
    }

    private HeadlessHost Start(bool waitsForSettings = true)
    {
        var host = new HeadlessHost();
        var settings = new WebConfigurationService(host.Web, server.Address + Settings.PathFor("kavrels"));
        host.Do(() => host.Templates.Open<DevModePanel>(Game.Start(host, new Platform
        {
            PackageId = "game.rummy.kavrels",
            AppVersion = "1.2.3",
            Servers = new(server.Address, "127.0.0.1", 0),
            RemoteConfiguration = settings,
            CrashReporter = new TestCrashReports(),
        })));
        host.Do(Game.Identify);
        host.RunUntil(() => !waitsForSettings || settings.LastFetchStatus != FetchStatus.Pending, "the settings");
        host.Step(.01);
        return host;
    }

    [Fact]
    public void AChangedSettingHoldsFromTheNextStart()
    {
        using (Start())
        {
            server.Backend.Get<Settings>().Set("Greeting", "hello");
            Assert.Equal("none", LocalDataController.instance.GetSetting("Greeting", "none"));
            Assert.True(LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false));
        }
        using (Start())
            Assert.Equal("hello", LocalDataController.instance.GetSetting("Greeting", "none"));
    }

    [Fact]
    public void ALogSentByThePlayerArrivesWithoutSecrets()
    {
        using var host = Start();
        LocalDataController.instance.LoadRemoteConfig(null);
        LoggerController.Write("a line with " + StateController.Instance.GetDeviceId());
        host.Input.KeyDown(KeyCode.F12);
        host.Run(.1);
        host.Click(host.Root.Find("SendLog")!);
        host.Step(.01);
        Assert.Equal("Log Sent", host.Root.GetBelow<AutoMessagePopup>()!.m_message.Content);
        host.RunUntil(() => server.Backend.Get<Testers>().Logs.All.Count > 0, "the log", inRealTime: true);
        var log = Assert.Single(server.Backend.Get<Testers>().Logs.All);
        Assert.Equal("User", log.Type);
        Assert.Contains("a line with generated-", log.Text);
        host.Run(2);
        Assert.Null(host.Root.GetBelow<AutoMessagePopup>());
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.Cut)]
    [InlineData(FaultKind.Damage)]
    public void ABrokenServerLeavesTheDefaultsInForce(FaultKind kind)
    {
        server.Backend.Faults.Add(new(Target.Web("/settings*"), kind) { Number = 503 });
        using var host = Start();
        Assert.False(LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false));
    }

    [Fact]
    public void ASlowServerHoldsUpNothingAndThePanelDoesNotFloodTheLog()
    {
        server.Backend.Faults.Add(Fault.Delay(Target.Web(), 600));
        using var host = Start(waitsForSettings: false);
        Assert.Contains("Event #9", LoggerController.Instance.GetListLog());
        host.Input.KeyDown(KeyCode.F12);
        host.Run(3);
        var panel = host.Root.GetBelow<DevModePanel>()!;
        Assert.Equal(("Kavrels", server.Address, "False"), (panel.m_brand_text.Content, panel.m_server_text.Content, panel.m_setting_text.Content));
        Assert.Matches("^generated-..…$", panel.m_device_text.Content);
        Assert.Single(LoggerController.Instance.GetListLog().Split('\n'), line => line.Contains("ActivateLogFile"));
    }

    [Fact]
    public async Task BadRequestsGetAClearError()
    {
        using var http = new HttpClient();
        async Task<string> Post(string path, string body)
        {
            using var answer = await http.PostAsync(server.Address + path, new StringContent(body, null, "application/json"), TestContext.Current.CancellationToken);
            return $"{(int)answer.StatusCode} {JsonNode.Parse(await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken))!["error"]}";
        }
        Assert.Equal("404 There is no command 'nope'.", await Post("/api/nope", "{}"));
        Assert.StartsWith("400 The body of 'saveLog' is not understood", await Post("/api/saveLog", "[1]"));
        Assert.StartsWith("400 The switches are not understood", await Post(Switches.Path, "{"));
        Assert.StartsWith("400 The switches are not understood", await Post(Switches.Path, "null"));
        Assert.StartsWith("400 POST /funnel: Failed to read parameter", await Post(Funnel.Path, "nonsense"));
        Assert.Equal("405 POST /settings/kavrels: Method Not Allowed", await Post(Settings.PathFor("kavrels"), "{}"));
        Assert.Equal("404 POST /nowhere: Not Found", await Post("/nowhere", "{}"));
        var settings = Path.Combine(folder.Path, "state", "settings.json");
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        await File.WriteAllTextAsync(settings, "{ by hand", TestContext.Current.CancellationToken);
        var answer = await http.GetAsync(server.Address + Settings.PathFor("kavrels"), TestContext.Current.CancellationToken);
        Assert.Contains("settings.json is damaged", await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
    }
}
