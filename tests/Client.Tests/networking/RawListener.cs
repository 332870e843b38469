using System.Net;
using System.Net.Sockets;

namespace Client.Tests;

/// <summary>A server that sends and reads bytes as the test says.</summary>
internal sealed class RawListener : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public RawListener()
    {
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    public int Port { get; }

    public Socket Accept()
    {
        var socket = listener.AcceptSocket();
        socket.NoDelay = true;
        socket.ReceiveTimeout = 10_000;
        return socket;
    }

    public void Dispose() => listener.Dispose();
}

internal static class SocketReading
{
    public static byte[] Read(this Socket socket, int count)
    {
        var bytes = new byte[count];
        using var stream = new NetworkStream(socket);
        stream.ReadExactly(bytes);
        return bytes;
    }
}
