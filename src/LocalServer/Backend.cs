using System.Security.Cryptography;

namespace LocalServer;

/// <summary>The features and what they share: the clock, chance, the state, and the one lock under which all of it changes.</summary>
public sealed class Backend : IDisposable
{
    private static readonly TimeSpan tickInterval = TimeSpan.FromSeconds(.1);

    private readonly Lock serverLock = new();
    private readonly Queue<Action> afterCommit = [];
    private readonly Dictionary<Type, Feature> featuresByType;
    private readonly ITimer ticks;
    private readonly long start;
    private bool isDisposed;

    internal Backend(ServerOptions options)
    {
        Folder = options.Folder;
        Hosted = new(Path.Combine(Folder, "hosted"), time: options.Time);
        Time = options.Time;
        start = Time.GetTimestamp();
        Region = options.Region;
        IsTestMode = options.IsTestMode;
        Random = new(options.Seed ?? RandomNumberGenerator.GetInt32(int.MaxValue));
        Held = options.Held ?? new(Time);
        Store = new(Path.Combine(Folder, "state"), serverLock);
        Store.ReadAll();
        Commands = new(this);
        Socket = new(this);
        Features = [.. FeatureList.Create(), .. options.ExtraFeatures];
        featuresByType = Features.ToDictionary(feature => feature.GetType());
        foreach (var feature in Features)
            feature.Backend = this;
        foreach (var feature in Features)
        {
            feature.Map(Commands);
            feature.Map(Socket.Handlers);
        }
        Switches = new(this);
        // Each tick sets the timer anew. A periodic one would make a virtual clock fire once for every interval of a jump.
        ticks = Time.CreateTimer(_ => Tick(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        ticks.Change(tickInterval, Timeout.InfiniteTimeSpan);
    }

    public string Folder { get; }
    public HostedFiles Hosted { get; }

    /// <summary>The server's own web address, for settings that name it; empty until it listens.</summary>
    public string Address { get; internal set; } = "";

    /// <summary>See <see cref="ServerOptions.Region"/>.</summary>
    public string Region { get; }

    public TimeProvider Time { get; }

    /// <summary>The seconds since the server's start. For short waits: people set the time of day, also back.</summary>
    public double Uptime => Time.GetElapsedTime(start).TotalSeconds;

    /// <summary>Use it only under the lock.</summary>
    public Random Random { get; }

    /// <summary>True if the admin commands and the switches' web address work.</summary>
    public bool IsTestMode { get; }

    public FaultList Faults { get; } = new();
    public Switches Switches { get; }
    public HeldRequests Held { get; }
    public ServerErrors Errors { get; } = new();

    /// <inheritdoc cref="StateStore.WriteError"/>
    public string? WriteError => Store.WriteError;

    /// <summary>The clients that are connected to the game port, the oldest first.</summary>
    public IReadOnlyList<Peer> Peers => Run(() => Socket.Peers.ToList());

    internal IReadOnlyList<Feature> Features { get; }
    internal StateStore Store { get; }
    internal Commands Commands { get; }
    internal SocketService Socket { get; }

    public T Get<T>() where T : Feature => featuresByType.GetValueOrDefault(typeof(T)) as T
        ?? throw new InvalidOperationException($"The server has no feature {typeof(T).Name}. Add it to {nameof(FeatureList)}.");

    /// <summary>
    /// Runs code under the lock. What it changes is saved when it returns, and undone if it throws.
    /// Called under the lock, it becomes part of what is already running.
    /// </summary>
    public T Run<T>(Func<T> work)
    {
        if (serverLock.IsHeldByCurrentThread)
            return work();
        lock (serverLock)
        {
            try
            {
                var result = work();
                Commit();
                return result;
            }
            catch
            {
                Undo();
                throw;
            }
        }
    }

    public void Run(Action work) => Run(() =>
    {
        work();
        return true;
    });

    /// <summary>Like <see cref="Run{T}"/>, as a visit of one player: for matches, for what one player does to another, and for tests.</summary>
    public T Visit<T>(int playerId, Func<Visit, T> work) =>
        Run(() => work(new(this, FindPlayer(playerId) ?? throw new ArgumentException($"There is no player {playerId}. A player is made by his first login."))));

    public void Visit(int playerId, Action<Visit> work) => Visit(playerId, visit =>
    {
        work(visit);
        return true;
    });

    /// <summary>Returns null if nobody has this id.</summary>
    public Player? FindPlayer(int id) => Run(() => new Player(Store, id) is { Joined: not null } player ? player : null);

    public void Dispose()
    {
        lock (serverLock)
        {
            isDisposed = true;
            ticks.Dispose();
        }
    }

    /// <summary>Runs a message or tick as a change of its own. A failure is undone and reported.</summary>
    /// <returns>False if it failed.</returns>
    internal bool RunGuarded(string activity, Action work) => Run(() =>
    {
        if (isDisposed)
            return true;
        try
        {
            work();
            Commit();
            return true;
        }
        catch (Exception e)
        {
            Undo();
            Errors.Report(activity, e);
            return false;
        }
    });

    /// <summary>Puts something off until the present changes are saved; an undo drops it. So no client hears of what isn't on the disk.</summary>
    internal void AfterCommit(Action action) => Run(() => afterCommit.Enqueue(action));

    internal void Commit()
    {
        Store.Commit();
        while (afterCommit.TryDequeue(out var action))
            action();
    }

    internal void Undo()
    {
        Store.Undo();
        afterCommit.Clear();
    }

    private void Tick() => Run(() =>
    {
        if (isDisposed)
            return;
        ticks.Change(tickInterval, Timeout.InfiniteTimeSpan);
        var now = Time.GetUtcNow();
        RunGuarded("a tick", Socket.ReleaseDelayed);
        foreach (var feature in Features)
            RunGuarded("a tick", () => feature.Tick(now));
    });
}
