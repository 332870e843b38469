using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace LocalServer;

/// <param name="Folder">Keeps what players have, across restarts.</param>
/// <param name="Port">0 lets the system choose one.</param>
/// <param name="GamePort">0 lets the system choose one.</param>
public sealed record ServerOptions(string Folder, int Port = 0, int GamePort = 0)
{
    /// <summary>The server's only clock.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>With a seed, the same requests get the same deals and prizes in every run.</summary>
    public int? Seed { get; init; }
}

/// <summary>The game's whole back end for one machine. It listens on this machine's own address only.</summary>
public sealed class Server : IAsyncDisposable
{
    private readonly WebApplication web;

    private Server(WebApplication web, Backend backend, GamePort game)
    {
        this.web = web;
        Backend = backend;
        Game = game;
    }

    /// <summary>What the server knows and does, for tests and the gallery.</summary>
    public Backend Backend { get; }

    public GamePort Game { get; }

    /// <summary>What the content host hands out. Tests put their own files here.</summary>
    public HostedFiles Hosted { get; private init; } = null!;

    /// <summary>Where a server plays whose web port is known to everybody.</summary>
    public static int GamePortBeside(int port) => port + 1;

    /// <summary>Base address, without a slash at its end.</summary>
    public string Address => web.Urls.Single();

    public static async Task<Server> Start(ServerOptions options)
    {
        var backend = new Backend(options);
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, options.Port));
        builder.Services.Configure<RouteHandlerOptions>(static options => options.ThrowOnBadRequest = true);
        var web = builder.Build();
        ClearErrors.Use(web);
        web.Use((context, next) => backend.Switches.Apply(context, next, backend.Held));
        SettingsService.Map(web, backend);
        CommandService.Map(web, backend);
        FunnelService.Map(web, backend);
        var hosted = new HostedFiles(Path.Combine(options.Folder, "hosted"));
        ContentService.Map(web, hosted);
        await web.StartAsync();
        return new Server(web, backend, new(options.GamePort)) { Hosted = hosted };
    }

    public async ValueTask DisposeAsync()
    {
        Game.Dispose();
        // Requests under way are cut off: the program ends and nobody waits for their answers.
        using var now = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        await web.StopAsync(now.Token);
        await web.DisposeAsync();
    }
}
