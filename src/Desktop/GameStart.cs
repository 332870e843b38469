using common;
using Engine;
using Gallery;
using LocalServer;
using platform;
using rummy;

namespace Desktop;

/// <summary>Finds the game's servers, or starts them on this machine, and then the game. The server starts while the window opens.</summary>
internal sealed class GameStart : IDisposable
{
    private const string Version = "1.0.0";

    private readonly Options options;
    private readonly string region;
    private readonly Task<SharedServer>? server;
    private Task rehearsal = Task.CompletedTask;

    /// <summary>Null until the window is there.</summary>
    private volatile Log? log;

    public GameStart(Options options, string region)
    {
        this.options = options;
        this.region = region;
        if (options.Server == null)
            server = Task.Run(StartServer);
    }

    /// <summary>The brand that the player has chosen to go on with; null unless he has.</summary>
    public string? NextBrand { get; private set; }

    private static DataFolder UsersFolder => DataFolder.OfUser(AppDomain.CurrentDomain.FriendlyName);

    /// <summary>Makes the host another device, with files of its own and this name as its id. Call it before the host uses any file.</summary>
    public static void PlayAs(Host host, string player)
    {
        host.Services.Set(new DataFolder(Path.Combine(UsersFolder.Data, "players", player), Path.Combine(UsersFolder.Cache, "players", player)));
        host.Preferences.SetText(StateController.DEVICE_ID_KEY, player);
    }

    public async Task Begin(Host host)
    {
        log = host.Log;
        // If the preferences can't be read, the start must fail here: inside a service the error would only be logged.
        _ = host.Preferences;
        var brand = options.Look.Brand;
        var servers = server == null ? AddressesOf(new Uri(options.Server!)) : AddressesOf(await server);
        host.SystemServices.NeedsNoNetwork = new Uri(servers.Web).IsLoopback;
        var reports = host.Services.Get(() => new LocalReports(host, Path.Combine(host.DataFolder.Data, "reports.log")));
        var tracking = new LocalTracking(host, servers.Web);
        var services = Game.Start(host, new Platform
        {
            PackageId = "game.rummy." + brand,
            AppVersion = Version,
            Servers = servers,
            LaunchUrl = options.Launch,
            IsTester = options.IsTester,
            RemoteConfiguration = new WebConfigurationService(host.Web, servers.Web + Settings.PathFor(brand)),
            SwitchToBrand = next =>
            {
                NextBrand = next;
                host.Quit();
            },
            CrashReporter = reports,
            ShowNotification = DesktopNotifications.Show,
            Analytics = tracking,
            Attribution = tracking,
        });
        host.Templates.Open<DevModePanel>(services);
        if (server != null)
            services.Add(new SaveWatch(() => server.Result.WriteError));
        if (host.Pictures.Gpu != null)
            WarmUpDriver(brand, services);
        if (options.ScreenFile != null)
            services.Add(new ScreenReport(options.ScreenFile));
        if (options.PlaysItself)
            new Node(services, "SelfPlay").Add<SelfPlay>();
        Game.OpenLoader(host);
        // A server that runs already has had its first login.
        if (server?.Result.Owning.IsCompletedSuccessfully == true)
            rehearsal = Task.Run(Rehearse);
    }

    /// <summary>The opening lasts two seconds, and the server has nothing to do until the login.</summary>
    private async Task Rehearse()
    {
        try { await Rehearsal.LogIn(); }
        catch (Exception e) { log!.Warning($"The server's first login will take longer, because its rehearsal failed: {e.Message}"); }
    }

    private static void WarmUpDriver(string brand, Node services)
    {
        services.Host.Templates.Open<DriverWarmUp>(services);
        if (brand == "tessora")
            services.Host.Templates.Find("DriverWarmUpTessora").Open<DriverWarmUp>(services);
    }

    private Task<SharedServer> StartServer() =>
        SharedServer.StartOrJoin(new(Path.Combine(UsersFolder.Data, "server")) { Region = region, IsTestMode = options.IsTester, LogError = LogServerError });

    private void LogServerError(string error)
    {
        if (log != null)
            log.Error(error);
        else
            Console.Error.WriteLine(error);
    }

    private ServerAddresses AddressesOf(SharedServer local)
    {
        if (options.IsTester && !local.Place.IsTestMode)
            log?.Warning("This program has joined the server of one that was started without --tester. End that one to use the switches and admin commands.");
        return AddressesOf(new(local.Place.Address), local.Place.GamePort);
    }

    private static ServerAddresses AddressesOf(Uri web, int? gamePort = null) =>
        new(web.ToString().TrimEnd('/'), web.Host, gamePort ?? Server.GamePortBeside(web.Port));

    // The program may only end with its server, or the server could be cut off while it writes.
    public void Dispose()
    {
        if (server == null)
            return;
        // This doesn't throw if the server could not start: Begin has reported that.
        Task.WaitAny(server);
        rehearsal.Wait();
        if (server.IsCompletedSuccessfully)
            server.Result.DisposeAsync().AsTask().Wait();
    }
}
