using Engine;
using platform;
using rummy;
using rummy.controllers;

namespace Client.Tests;

/// <summary>One run of the game without a window. Its settings come when the test says so.</summary>
internal sealed class GameRun : IDisposable
{
    public GameRun(DataFolder? folder = null, string packageId = "game.rummy.kavrels", bool start = true, ServerAddresses? servers = null)
    {
        if (folder != null)
            Host.Services.Set(folder);
        Platform = new()
        {
            PackageId = packageId,
            AppVersion = "1.2.3",
            Servers = servers ?? ServerAddresses.None,
            RemoteConfiguration = Settings,
            CrashReporter = CrashReports,
        };
        if (!start)
            return;
        Game.Start(Host, Platform);
        LobbyController.IdentifyDevice();
    }

    public HeadlessHost Host { get; } = new();
    public Platform Platform { get; }
    public TestSettings Settings { get; } = new();
    public TestCrashReports CrashReports { get; } = new();

    public void Dispose() => Host.Dispose();
}

internal sealed class TestSettings : IRemoteConfigurationService
{
    private readonly TaskCompletionSource fetch = new();

    public Dictionary<string, string> Values { get; } = [];
    public FetchStatus LastFetchStatus { get; private set; }
    public IReadOnlyCollection<string> Keys => Values.Keys;

    public void Arrive(bool success = true)
    {
        LastFetchStatus = success ? FetchStatus.Success : FetchStatus.Failure;
        fetch.SetResult();
    }

    public Task Fetch() => fetch.Task;

    public Task Activate() => Task.CompletedTask;

    public ConfigurationValue GetValue(string key) => new(Values[key]);
}

internal sealed class TestCrashReports : ICrashReporter
{
    public List<string> Errors { get; } = [];
    public Dictionary<string, string> Metadata { get; } = [];

    public void Log(string text) { }

    public void ReportNonFatal(Exception error) => Errors.Add(error.Message);

    public void SetMetadata(string key, string value) => Metadata[key] = value;
}
