using System.Net.Sockets;

namespace LocalServer;

/// <summary>
/// The server of a folder, for a program that may not be the only one. The first program starts it and the others join it;
/// when the first ends, whoever starts it again does so on the same ports, so that the games of the others go on.
/// </summary>
public sealed class SharedServer : IAsyncDisposable
{
    private const int MostTries = 40;

    private static readonly TimeSpan interval = TimeSpan.FromSeconds(.25);

    private readonly CancellationTokenSource end = new();
    private readonly Task<Server?> own;

    private SharedServer(ServerOptions options, Server? started, ServerPlace place)
    {
        Place = place;
        own = started == null ? TakeOver(At(place, options)) : Task.FromResult<Server?>(started);
    }

    public ServerPlace Place { get; }

    /// <summary>Completes once this program runs the server itself, or has ended without doing so.</summary>
    public Task Owning => own;

    /// <summary>Why this program's server can't save; null if it can, and for a program that has joined another one's server.</summary>
    public string? WriteError => own.IsCompletedSuccessfully ? own.Result?.Backend.WriteError : null;

    public static async Task<SharedServer> StartOrJoin(ServerOptions options)
    {
        using var timer = new PeriodicTimer(interval, options.Time);
        for (var tries = 1; ; tries++)
        {
            try
            {
                var server = await StartWhereItWas(options);
                return new(options, server, server.Place);
            }
            catch (FolderInUseException) when (tries < MostTries)
            {
                if (FolderClaim.FindOwner(options.Folder) is { } owner)
                    return new(options, null, owner);
            }
            await timer.WaitForNextTickAsync();
        }
    }

    public async ValueTask DisposeAsync()
    {
        end.Cancel();
        if (await own.ConfigureAwait(false) is { } server)
            await server.DisposeAsync().ConfigureAwait(false);
    }

    private static ServerOptions At(ServerPlace place, ServerOptions options) =>
        options with { Port = new Uri(place.Address).Port, GamePort = place.GamePort };

    /// <summary>A program that stood still while the server ended has not taken it over, and looks for it on the old ports.</summary>
    private static async Task<Server> StartWhereItWas(ServerOptions options)
    {
        if (FolderClaim.FindLatest(options.Folder) is { } latest)
        {
            try
            {
                return await Server.Start(At(latest, options));
            }
            catch (Exception e) when (e is not FolderInUseException)
            {
                // Something else has taken these ports, so any others must do. Every other fault comes again.
            }
        }
        return await Server.Start(options);
    }

    private async Task<Server?> TakeOver(ServerOptions options)
    {
        using var timer = new PeriodicTimer(interval, options.Time);
        using var stop = end.Token.Register(timer.Dispose);
        while (await timer.WaitForNextTickAsync().ConfigureAwait(false))
        {
            try
            {
                return await Server.Start(options).ConfigureAwait(false);
            }
            catch (Exception e) when (e is IOException or SocketException)
            {
                // The owner still runs, or the system has not freed its ports yet.
            }
        }
        return null;
    }
}
