namespace Quillnet;

/// <summary>Starts an attempt to connect.</summary>
/// <param name="report">Takes the attempt's events, from any thread. The last one is exactly one <see cref="EventType.Disconnected"/>.</param>
public delegate IConnection Transport(Client settings, string ip, int port, Action<Message> report);

/// <summary>One attempt to connect and the connection that comes of it: over TCP, or in tests over two queues.</summary>
public interface IConnection
{
    bool IsConnecting { get; }

    bool IsConnected { get; }

    void Send(byte[] data);

    /// <summary>Closes the connection. When this returns, its last event has been reported.</summary>
    void End();
}
