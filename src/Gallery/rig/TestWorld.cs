using System.Runtime.CompilerServices;
using Engine;
using LocalServer;
using Microsoft.Extensions.Time.Testing;
using platform;
using Quillnet;
using rummy;

namespace Gallery;

/// <summary>
/// The real server and any number of real games on one virtual clock and one seed: an hour of play takes a moment, and
/// the same seed gives the same run. A step of the world or of any of its hosts lets time pass for all of them. Before a
/// step, everything that was sent has been answered, unless the server holds it on the clock.
/// </summary>
public sealed class TestWorld : IDisposable
{
    /// <summary>The length of a step, in seconds.</summary>
    public const double Frame = 1.0 / 60;

    /// <summary>Like a machine's: timers and time stamps don't follow the time of day when somebody sets that.</summary>
    private sealed class SettableClock(DateTimeOffset start) : FakeTimeProvider(start)
    {
        public TimeSpan SetBy { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + SetBy;

        public override long GetTimestamp() => base.GetUtcNow().Ticks;
    }

    private readonly TemporaryFolder folder = new();
    private readonly SettableClock clock = new(new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero));
    private readonly List<TestGame> games = [];
    private readonly List<(TestGame Game, QueueSocket Socket)> sockets = [];
    private readonly List<Exception> failures = [];
    private readonly Random seeds;
    private readonly Random haste;
    private readonly OrderedWork work;
    private readonly WebWire wire;
    private readonly ServerOptions options;
    private Server? server;
    private bool isAdvancing;

    /// <param name="configure">Changes the options of the server.</param>
    public TestWorld(int seed = 1, Func<ServerOptions, ServerOptions>? configure = null)
    {
        seeds = new(seed);
        haste = new(seed);
        work = new() { Clock = clock };
        wire = new(work);
        var usual = new ServerOptions(Path.Combine(folder.Path, "server"))
        {
            Time = clock,
            Held = wire,
            IsTestMode = true,
            Region = "SE",
        };
        options = configure?.Invoke(usual) ?? usual;
        StartServer();
    }

    /// <summary>Somebody looks at the games or measures their frames. Otherwise they draw no pictures, which would take a third of the time.</summary>
    public bool IsSeen { get; init; }

    public Server Server => server ?? throw new InvalidOperationException("The server is stopped: call StartServer first.");

    public Backend Backend => Server.Backend;

    public FaultList Faults => Backend.Faults;

    public DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>Starts the game on a device, without a scene. A device that has played before in this world still has its files.</summary>
    /// <param name="host">A new host to run the game in, which the caller disposes. Without one the game has its own.</param>
    /// <param name="configure">Changes what the program tells the game of its device, such as the testers' option.</param>
    public TestGame Join(string device = "newcomer", string brand = "kavrels", HeadlessHost? host = null, Func<Platform, Platform>? configure = null)
    {
        var game = StartServices(device, brand, host, configure);
        game.Identify();
        return game;
    }

    /// <summary>Like <see cref="Join"/>, but the game begins with its loader scene as the program does. No step has been made when this returns.</summary>
    public TestGame Launch(string device = "newcomer", string brand = "kavrels", HeadlessHost? host = null, Func<Platform, Platform>? configure = null)
    {
        var game = StartServices(device, brand, host, configure);
        game.Do(() => Game.OpenLoader(game.Host));
        return game;
    }

    /// <summary>One step for everybody. A long one is a stall: game time follows it by a tenth of a second at most.</summary>
    public void Step(double seconds = Frame) => Advance(seconds, stepping: null);

    /// <summary>Moves all clocks in one step, as a machine does whose clocks go on while it sleeps.</summary>
    public void Skip(TimeSpan time) => Step(time.TotalSeconds);

    /// <summary>Moves the time of day alone, as on a machine whose other clocks stand still while it sleeps.</summary>
    public void Sleep(TimeSpan time)
    {
        SetClock(time);
        foreach (var game in games)
            game.Host.Now += time;
    }

    public void Run(double gameSeconds)
    {
        for (var left = gameSeconds; left > 1e-9; left -= Frame)
            Step(Math.Min(left, Frame));
    }

    /// <summary>Sets the server's time of day on or back, as people do with their machines. No time passes.</summary>
    public void SetClock(TimeSpan change) => clock.SetBy += change;

    /// <summary>Steps until the condition holds, and throws if it doesn't in time.</summary>
    public void RunUntil(Func<bool> condition, double gameSeconds = 30, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        for (var left = gameSeconds; !condition(); left -= Frame)
        {
            if (left <= 0)
                throw new TimeoutException($"Waited {gameSeconds} s of game time in vain for {what}.");
            Step();
        }
    }

    /// <summary>Stops the server and cuts all its connections. Its files stay.</summary>
    public void StopServer()
    {
        if (server == null)
            return;
        Settle();
        wire.Cut();
        var stopping = server;
        server = null;
        stopping.Game.CutAll();
        Settle();
        // On another thread, since the caller may be within a step, where an await would wait for the caller itself.
        Task.Run(() => stopping.DisposeAsync().AsTask()).GetAwaiter().GetResult();
        failures.AddRange(stopping.Backend.Errors.Take().Select(error => new InvalidOperationException(error)));
    }

    /// <summary>Starts the server from its files, after stopping the one that runs. The games find it at the same address.</summary>
    public void StartServer()
    {
        StopServer();
        var seeded = options with { Seed = seeds.Next() };
        server = Task.Run(() => Server.Start(seeded)).GetAwaiter().GetResult();
        wire.LeadTo(server);

        // The offer of a video would hold every end screen with a level-up until somebody answers it.
        Backend.Get<VideoBonuses>().SkipsLevelUp = true;

        // Whole matches would take longer.
        Backend.Get<Tables>().OpponentHesitates = false;
    }

    /// <exception cref="AggregateException">A game or the server logged an error that nobody took.</exception>
    public void Dispose()
    {
        foreach (var game in games.ToArray())
        {
            try { game.Dispose(); }
            catch (AggregateException e) { failures.Add(e); }
        }
        StopServer();
        folder.Dispose();
        var found = new AggregateException(failures);
        failures.Clear();
        if (found.InnerExceptions.Count > 0)
            throw found;
    }

    internal void Leave(TestGame game)
    {
        Settle();
        // The system closes the sockets of a program that ends, whether the program does or not.
        foreach (var (_, socket) in sockets.Where(each => each.Game == game))
            socket.End();
        Settle();
        games.Remove(game);
    }

    private TestGame StartServices(string device, string brand, HeadlessHost? host, Func<Platform, Platform>? configure)
    {
        var game = new TestGame(this, device, brand, host);
        Connect(game);
        games.Add(game);
        game.StartServices(new ServerAddresses(wire.Address!.ToString().TrimEnd('/'), wire.Address.Host, Server.Game.Port), configure);
        return game;
    }

    private void Connect(TestGame game)
    {
        var host = game.Host;
        host.Now = Now;
        host.Random = new(seeds.Next());
        host.Work = work;
        host.Services.Set(DataFolder.In(Path.Combine(folder.Path, "devices", Uri.EscapeDataString(game.Device))));
        host.Services.Get(() => new WebRequests(host.MainThread.Post, work, wire.NewGameEnd()));
        host.Stepping += seconds => Advance(seconds, host);
        host.Do(() => Common.Transport = (settings, _, _, report) =>
        {
            var socket = new QueueSocket(settings, report, () => server?.Game, haste);
            sockets.Add((game, socket));
            socket.Hurry();
            return socket;
        });
    }

    /// <param name="stepping">The host that is about to make this step by itself.</param>
    private void Advance(double seconds, HeadlessHost? stepping)
    {
        if (isAdvancing)
            return;
        isAdvancing = true;
        try
        {
            Settle();
            clock.Advance(TimeSpan.FromSeconds(seconds));
            Settle();
            for (var i = 0; i < games.Count; i++)
            {
                games[i].Host.Pictures.FinishDrawing();
                if (games[i].Host != stepping)
                    games[i].Host.Step(seconds);
            }
        }
        finally
        {
            isAdvancing = false;
        }
    }

    private void Settle()
    {
        work.Settle();
        foreach (var (_, socket) in sockets)
            socket.ToServer();
        sockets.RemoveAll(static each => !each.Socket.ToGame());
    }
}
