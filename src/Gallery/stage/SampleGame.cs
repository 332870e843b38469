/*
 * Starts the game in a host with no servers, no remote settings and a crash reporter that drops
 * what it gets. StageHost uses it for scenes that name no player. PlatformOf takes servers and
 * settings as parameters, so the same description of the program also serves a game that has them.
 */
using common.comm;
using Engine;
using platform;
using rummy;
using rummy.comm;
using rummy.controllers;

namespace Gallery;

/// <summary>A running game around screens that are shown on their own: without servers, with every setting at its default.</summary>
public static class SampleGame
{
    public static void Start(HeadlessHost host, string brand = "kavrels") => host.Do(() =>
    {
        Game.Start(host, PlatformOf(brand, ServerAddresses.None, new NoSettings()));
        LobbyController.IdentifyDevice();
        // What screens tell the servers stays unsaid, instead of failing.
        RummyCommManager.Instance.LoginToken = RestClient.INVALID_LOGIN_TOKEN;
    });

    internal static Platform PlatformOf(string brand, ServerAddresses servers, IRemoteConfigurationService settings) => new()
    {
        PackageId = "game.rummy." + brand,
        AppVersion = "1.0.0",
        Servers = servers,
        RemoteConfiguration = settings,
        CrashReporter = new NoReports(),
    };

    private sealed class NoSettings : IRemoteConfigurationService
    {
        /// <summary>
        /// Reports success though nothing is fetched, so that code which checks the status can go
        /// on. No key is listed and GetValue throws for each one, so a caller has to fall back on
        /// its own default.
        /// </summary>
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
