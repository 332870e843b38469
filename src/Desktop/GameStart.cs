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

    private SharedServer? server;

    private static DataFolder UsersFolder => DataFolder.OfUser(AppDomain.CurrentDomain.FriendlyName);

    /// <summary>Makes the host another device, with files of its own and this name as its id. Call it before the host uses any file.</summary>
    public static void PlayAs(Host host, string player)
    {
        host.Services.Set(new DataFolder(Path.Combine(UsersFolder.Data, "players", player), Path.Combine(UsersFolder.Cache, "players", player)));
        host.Preferences.SetText(StateController.DEVICE_ID_KEY, player);
    }

    public async Task Begin(Host host, Options options)
    {
        var brand = options.Look.Brand;
        var servers = options.Server == null
            ? await Task.Run(() => StartServer(host.Log, options.IsTester))
            : AddressesOf(new Uri(options.Server));
        host.SystemServices.NeedsNoNetwork = new Uri(servers.Web).IsLoopback;
        var reports = host.Services.Get(() => new LocalReports(host, Path.Combine(host.DataFolder.Data, "reports.log")));
        var services = Game.Start(host, new Platform
        {
            PackageId = "game.rummy." + brand,
            AppVersion = Version,
            Servers = servers,
            LaunchUrl = options.Launch,
            IsTester = options.IsTester,
            RemoteConfiguration = new WebConfigurationService(host.Web, servers.Web + Settings.PathFor(brand)),
            CrashReporter = reports,
            Analytics = reports,
            Attribution = reports,
        }, SettingsHeadStart);
        host.Templates.Open<DevModePanel>(services);
    }

    private async Task<ServerAddresses> StartServer(Log log, bool isTester)
    {
        var options = new ServerOptions(Path.Combine(UsersFolder.Data, "server"));
        server = await SharedServer.StartOrJoin(options with { IsTestMode = isTester, LogError = error => log.Error(error) });
        if (isTester && !server.Place.IsTestMode)
            log.Warning("This program has joined the server of one that was started without --tester. End that one to use the switches and admin commands.");
        return AddressesOf(new(server.Place.Address), server.Place.GamePort);
    }

    private static ServerAddresses AddressesOf(Uri web, int? gamePort = null) =>
        new(web.ToString().TrimEnd('/'), web.Host, gamePort ?? Server.GamePortBeside(web.Port));

    // The program may only end with its server, or the server could be cut off while it writes.
    public void Dispose() => server?.DisposeAsync().AsTask().Wait();
}
