using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;

namespace LocalServer;

/// <summary>A connection over TCP: each payload follows its length in two bytes, the higher one first.</summary>
internal sealed class TcpConnection : GameConnection
{
    private const int LongestSend = 5000;

    private readonly TcpClient client;
    private readonly NetworkStream stream;
    private readonly Lock sending = new();

    public TcpConnection(TcpClient client)
    {
        this.client = client;
        client.NoDelay = true;
        client.SendTimeout = LongestSend;
        stream = client.GetStream();
    }

    public override void Cut() => client.Dispose();

    /// <summary>The next message; null when the connection has ended.</summary>
    public async Task<string?> Receive()
    {
        try
        {
            var header = new byte[sizeof(ushort)];
            await stream.ReadExactlyAsync(header);
            var message = new byte[BinaryPrimitives.ReadUInt16BigEndian(header)];
            await stream.ReadExactlyAsync(message);
            return Encoding.UTF8.GetString(message);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            return null;
        }
    }

    private protected override void Write(byte[] payload)
    {
        var frame = new byte[sizeof(ushort) + payload.Length];
        BinaryPrimitives.WriteUInt16BigEndian(frame, (ushort)payload.Length);
        payload.CopyTo(frame, sizeof(ushort));
        try
        {
            lock (sending)
                stream.Write(frame);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            Cut();
        }
    }
}
