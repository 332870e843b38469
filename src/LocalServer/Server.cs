using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.DependencyInjection;

namespace LocalServer;

/// <param name="Folder">Keeps what players have, across restarts. One server at a time owns it.</param>
/// <param name="Port">0 lets the system choose one.</param>
/// <param name="GamePort">0 lets the system choose one.</param>
public sealed record ServerOptions(string Folder, int Port = 0, int GamePort = 0)
{
    /// <summary>The server's only clock.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>For whoever drives <see cref="Time"/> and must know which requests wait for it.</summary>
    public HeldRequests? Held { get; init; }

    /// <summary>With a seed, the same requests get the same deals and prizes in every run.</summary>
    public int? Seed { get; init; }

    /// <summary>Where its players live, by the settings of this machine: two letters, or empty if they don't say it.</summary>
    public string Region { get; init; } = "";

    /// <summary>Turns on the admin commands and the switches' web address.</summary>
    public bool IsTestMode { get; init; }

    /// <summary>Gets each of the server's <see cref="Backend.Errors"/>, on any thread.</summary>
    public Action<string>? LogError { get; init; }

    /// <summary>Features that a test brings, for example to script answers. They come after the server's own.</summary>
    public IReadOnlyList<Feature> ExtraFeatures { get; init; } = [];
}

/// <summary>The game's whole back end for one machine. It listens on this machine's own address only.</summary>
public sealed class Server : IAsyncDisposable
{
    /// <summary>In bytes. The longest honest body is a client's log.</summary>
    public const int LongestBody = 4 << 20;

    private readonly FolderClaim claim;
    private WebApplication? web;

    private Server(string folder)
    {
        claim = new(folder);
    }

    /// <summary>What the server knows and does, for tests and the gallery.</summary>
    public Backend Backend { get; private set; } = null!;

    public GamePort Game { get; private set; } = null!;

    /// <summary>Base address, without a slash at its end.</summary>
    public string Address => web!.Urls.Single();

    public ServerPlace Place => new(Address, Game.Port, Backend.IsTestMode);

    /// <summary>What the content host hands out. Tests put their own files here.</summary>
    public HostedFiles Hosted => Backend.Hosted;

    /// <summary>Where a server plays whose web port is known to everybody.</summary>
    public static int GamePortBeside(int port) => port + 1;

    /// <exception cref="FolderInUseException">See <see cref="SharedServer"/> for joining the other server.</exception>
    public static async Task<Server> Start(ServerOptions options)
    {
        var server = new Server(options.Folder);
        try
        {
            server.Backend = new(options);
            server.Backend.Errors.Reported += options.LogError;
            server.Game = new(options.GamePort, server.Backend.Socket);
            server.web = BuildWeb(options, server.Backend);
            await server.web.StartAsync();
            server.Backend.Address = server.Address;
            server.Announce();
            return server;
        }
        catch
        {
            await server.DisposeAsync();
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        // A start that failed has made only some of these.
        Backend?.Dispose();
        Game?.Dispose();
        if (web != null)
        {
            // Requests under way are cut off: the program ends and nobody waits for their answers.
            using var now = new CancellationTokenSource(TimeSpan.FromSeconds(1));
            await web.StopAsync(now.Token);
            await web.DisposeAsync();
        }
        claim.Dispose();
    }

    private void Announce()
    {
        try
        {
            claim.Announce(Place);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Only a second program would need it. On a full disk the first one still starts, and its login succeeds as soon as there is room.
            Backend.Errors.Report("telling other programs its address", e);
        }
    }

    private static WebApplication BuildWeb(ServerOptions options, Backend backend)
    {
        // The other builders read configuration files from the working folder, and watch all that lies below it.
        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = Path.GetFullPath(options.Folder) });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, options.Port);
            kestrel.Limits.MaxRequestBodySize = LongestBody;
        });
        builder.Services.AddRoutingCore();
        var web = builder.Build();
        ClearErrors.Use(web, backend.Errors);
        web.Use(OwnSite.Check);
        web.Use(new WebFaults(backend).Apply);
        backend.Switches.Map(web);
        new CommandService(backend).Map(web);
        ContentService.Map(web, backend.Hosted);
        var routes = new WebRoutes(web, backend);
        foreach (var feature in backend.Features)
            feature.Map(routes);
        return web;
    }
}
