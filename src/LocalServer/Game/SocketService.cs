namespace LocalServer;

/// <summary>The features' handlers of socket messages, by code.</summary>
/// <param name="reportsUnknown">Whether a message with another code is an error; it is ignored otherwise, since newer clients may send what this server doesn't know.</param>
public sealed class SocketHandlers(bool reportsUnknown)
{
    private readonly Dictionary<string, Action<Peer, SocketMessage>> handlers = [];

    internal List<Action<Peer>> Closed { get; } = [];

    public void On(string code, Action<Peer, SocketMessage> handler)
    {
        if (!handlers.TryAdd(code, handler))
            throw new InvalidOperationException($"The socket message {code} has two handlers. Let one feature call the other.");
    }

    /// <summary>The handler runs once for every connection that has ended, whichever side ended it.</summary>
    public void OnClosed(Action<Peer> handler) => Closed.Add(handler);

    internal void Dispatch(Peer peer, SocketMessage message)
    {
        if (handlers.TryGetValue(message.Code, out var handler))
            handler(peer, message);
        else if (reportsUnknown)
            throw new NotSupportedException($"No feature handles the code {message.Code}. Let one name it in its {nameof(Feature.Map)}.");
    }
}

/// <summary>Brings what happens on the game port under the server's lock and to the features.</summary>
internal sealed class SocketService(Backend backend) : IConnectionHandler
{
    public SocketHandlers Handlers { get; } = new(backend.IsTestMode);

    public List<Peer> Peers { get; } = [];

    public void Opened(GameConnection connection) => backend.RunGuarded("a connect", () =>
    {
        var peer = new Peer(backend, connection);
        Peers.Add(peer);
        peer.Open();
    });

    public void Received(GameConnection connection, string text)
    {
        if (SocketMessage.Parse(text) is { } message)
            backend.RunGuarded($"the socket message {message.Code}", () => PeerOf(connection)?.Receive(message));
    }

    public void Closed(GameConnection connection) => backend.Run(() =>
    {
        if (PeerOf(connection) is not { } peer)
            return;
        Peers.Remove(peer);
        peer.Cut();
        foreach (var handler in Handlers.Closed)
            backend.RunGuarded("the end of a connection", () => handler(peer));
    });

    public void ReleaseDelayed()
    {
        foreach (var peer in Peers)
            peer.ReleaseDelayed();
    }

    private Peer? PeerOf(GameConnection connection) => Peers.Find(peer => peer.Connection == connection);
}
