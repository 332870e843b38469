namespace LocalServer;

/// <summary>What the services share.</summary>
public sealed class Backend(string folder)
{
    public StateStore State { get; } = new(Path.Combine(folder, "state"));
    public Switches Switches { get; } = new();

    /// <summary>Logs that the client sent, the newest last.</summary>
    public ReceivedLogs Logs { get; } = new(Path.Combine(folder, "logs"));

    /// <summary>The steps of their start that clients reported.</summary>
    public FunnelSteps Funnel { get; } = new();
}
