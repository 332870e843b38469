using System.Net;

namespace Quillnet;

/// <summary>
/// Exchanges payloads with a server over TCP. All of its operations are for the main thread and don't wait for the network:
/// what happens is told by <see cref="Common.GetNextMessage"/>, and each attempt to connect ends in exactly one
/// <see cref="EventType.Disconnected"/>.
/// </summary>
public sealed class Client : Common
{
    private IConnection? connection;
    private int longestMessage;

    public bool Connected => connection is { IsConnected: true };

    public bool Connecting => connection is { IsConnecting: true };

    /// <summary>Finds the addresses of a host.</summary>
    internal Func<string, Task<IPAddress[]>> LookUp { get; init; } = Dns.GetHostAddressesAsync;

    /// <summary>Events that nobody took from an earlier connection are dropped.</summary>
    public void Connect(string ip, int port)
    {
        if (Connecting || Connected)
        {
            Logger.Log($"connect ignored: connecting {Connecting} connected {Connected}");
            return;
        }
        receiveQueue = new();
        longestMessage = Math.Min(MaxMessageSize, headerIO.longestMessage);
        connection = Transport?.Invoke(this, ip, port, receiveQueue.Enqueue) ?? new TcpConnection(this, receiveQueue).Start(ip, port);
    }

    /// <summary>False when the payload is refused, because there is no connection or it is too long.</summary>
    public bool Send(byte[] data)
    {
        if (connection is not { IsConnected: true })
        {
            Logger.LogWarning("Client.Send: not connected!");
            return false;
        }
        if (data.Length > longestMessage)
        {
            Logger.LogError($"Client.Send: message too big: {data.Length}. Limit: {longestMessage}");
            return false;
        }
        connection.Send(data);
        return true;
    }

    /// <summary>When this returns, the connection's last event waits to be taken.</summary>
    public void Disconnect()
    {
        connection?.End();
        connection = null;
    }
}
