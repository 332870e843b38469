namespace LocalServer;

/// <summary>What the services share.</summary>
public sealed class Backend
{
    public Backend(ServerOptions options)
    {
        var folder = options.Folder;
        Time = options.Time;
        Random = options.Seed is { } seed ? new(seed) : new();
        Held = new(Time);
        State = new(Path.Combine(folder, "state"));
        Logs = new(Path.Combine(folder, "logs"));
        Accounts = new(State);
    }

    public TimeProvider Time { get; }
    public Random Random { get; }
    public HeldRequests Held { get; }
    public StateStore State { get; }
    public Switches Switches { get; } = new();

    /// <summary>Logs that the client sent, the newest last.</summary>
    public ReceivedLogs Logs { get; }

    /// <summary>The steps of their start that clients reported.</summary>
    public FunnelSteps Funnel { get; } = new();
    public Accounts Accounts { get; }
    public GivenAnswers Answers { get; } = new();

    public Player Read(int playerId) => State.Read<Player>(NameOf(playerId));

    /// <summary>Changes what a player has, and answers what the change says.</summary>
    public T Change<T>(int playerId, Func<Player, T> change) => State.Update<Player, T>(NameOf(playerId), player =>
    {
        player.Id = playerId;
        return change(player);
    });

    private static string NameOf(int playerId) => $"player-{playerId}";
}
