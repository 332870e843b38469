using System.Net;
using System.Net.Sockets;

namespace LocalServer;

/// <summary>Gets what happens on a <see cref="GamePort"/>, on the connection's thread.</summary>
public interface IConnectionHandler
{
    void Opened(GameConnection connection) { }

    void Received(GameConnection connection, string text);

    void Closed(GameConnection connection) { }
}

/// <summary>The socket over which matches are played. It listens on this machine's own address only and holds every line until one side ends it.</summary>
public sealed class GamePort : IDisposable
{
    private static readonly TimeSpan pauseAfterFailure = TimeSpan.FromSeconds(.25);

    private readonly TcpListener listener;
    private readonly IConnectionHandler? handler;
    private readonly List<GameConnection> connections = [];
    private volatile bool isDisposed;

    /// <param name="port">0 lets the system choose one.</param>
    public GamePort(int port = 0, IConnectionHandler? handler = null)
    {
        this.handler = handler;
        listener = new(IPAddress.Loopback, port);
        listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>The lines that are up, the oldest first.</summary>
    public IReadOnlyList<GameConnection> Connections
    {
        get
        {
            lock (connections)
                return [.. connections];
        }
    }

    /// <summary>Connects a client of this process, without TCP. The server refuses it by cutting it within this call.</summary>
    public QueueConnection ConnectByQueues()
    {
        var connection = new QueueConnection(this);
        Open(connection);
        return connection;
    }

    public void CutAll()
    {
        foreach (var connection in Connections)
            connection.Cut();
    }

    public void Dispose()
    {
        isDisposed = true;
        listener.Dispose();
        CutAll();
    }

    private async Task Accept()
    {
        while (!isDisposed)
        {
            try
            {
                _ = Hold(new(await listener.AcceptTcpClientAsync()));
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // Unless the server ends, the program has too many files open, and the client waits until there is room.
                await Task.Delay(pauseAfterFailure, TimeProvider.System);
            }
        }
    }

    private async Task Hold(TcpConnection connection)
    {
        Open(connection);
        while (await connection.Receive() is { } message)
            Receive(connection, message);
        connection.Cut();
        Close(connection);
    }

    private void Open(GameConnection connection)
    {
        lock (connections)
            connections.Add(connection);
        handler?.Opened(connection);
    }

    internal void Receive(GameConnection connection, string message) => handler?.Received(connection, message);

    internal void Close(GameConnection connection)
    {
        handler?.Closed(connection);
        lock (connections)
            connections.Remove(connection);
    }
}
