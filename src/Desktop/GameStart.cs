using common;
using Engine;
using LocalServer;
using platform;
using rummy;

namespace Desktop;

/// <summary>Finds the game's servers, or starts them on this machine, and then the game. The window is open meanwhile.</summary>
internal sealed class GameStart : IDisposable
{
    private const string Version = "1.0.0";
    private const float SettingsHeadStart = 1;

    private Server? server;

    public async Task Begin(Host host, string brand, string? serverAddress, string? launchUrl)
    {
        // The folders are asked for here: they may not be used from the server's thread first.
        var data = host.DataFolder.Data;
        var servers = serverAddress == null
            ? await Task.Run(() => StartServer(data))
            : AddressesOf(new Uri(serverAddress));
        host.SystemServices.NeedsNoNetwork = new Uri(servers.Web).IsLoopback;
        var reports = host.Services.Get(() => new LocalReports(host, Path.Combine(data, "reports.log")));
        var services = Game.Start(host, new Platform
        {
            PackageId = "game.rummy." + brand,
            AppVersion = Version,
            Servers = servers,
            LaunchUrl = launchUrl,
            RemoteConfiguration = new WebConfigurationService(host.Web, servers.Web + SettingsService.Path),
            CrashReporter = reports,
            Analytics = reports,
            Attribution = reports,
        }, SettingsHeadStart);
        host.Templates.Open<DevModePanel>(services);
    }

    private async Task<ServerAddresses> StartServer(string data)
    {
        server = await Server.Start(new(Path.Combine(data, "server")));
        return AddressesOf(new(server.Address), server.Game.Port);
    }

    private static ServerAddresses AddressesOf(Uri web, int? gamePort = null) =>
        new(web.ToString().TrimEnd('/'), web.Host, gamePort ?? Server.GamePortBeside(web.Port));

    // The program may only end with its server, or the server could be cut off while it writes.
    public void Dispose() => server?.DisposeAsync().AsTask().Wait();
}
