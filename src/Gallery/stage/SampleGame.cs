using common.comm;
using Engine;
using platform;
using rummy;
using rummy.comm;

namespace Gallery;

/// <summary>A running game around screens that are shown on their own: without servers, with every setting at its default.</summary>
public static class SampleGame
{
    /// <param name="server">Where there is one, for scenes that need it.</param>
    public static void Start(Host host, string brand = "kavrels", string? server = null)
    {
        Game.Start(host, new Platform
        {
            PackageId = "game.rummy." + brand,
            AppVersion = "1.0.0",
            Servers = new(server ?? "http://127.0.0.1:9", "127.0.0.1", 9),
            RemoteConfiguration = new NoSettings(),
            CrashReporter = new NoReports(),
        });
        // What screens tell the servers stays unsaid, instead of failing.
        if (server == null)
            RummyCommManager.Instance.LoginToken = RestClient.INVALID_LOGIN_TOKEN;
    }

    private sealed class NoSettings : IRemoteConfigurationService
    {
        public FetchStatus LastFetchStatus => FetchStatus.Success;
        public IReadOnlyCollection<string> Keys => [];

        public Task Fetch() => Task.CompletedTask;

        public Task Activate() => Task.CompletedTask;

        public ConfigurationValue GetValue(string key) => throw new KeyNotFoundException(key);
    }

    private sealed class NoReports : ICrashReporter
    {
        public void Log(string text) { }

        public void ReportNonFatal(Exception error) { }

        public void SetMetadata(string key, string value) { }
    }
}
