using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;

namespace LocalServer;

/// <summary>The line to one client: texts in UTF-8, each after its length in two bytes, the higher one first.</summary>
public sealed class GameConnection
{
    private const int LongestSend = 5000;

    private readonly TcpClient client;
    private readonly NetworkStream stream;
    private readonly Lock sending = new();

    internal GameConnection(TcpClient client)
    {
        this.client = client;
        (client.NoDelay, client.SendTimeout) = (true, LongestSend);
        stream = client.GetStream();
    }

    /// <summary>Any thread may send. A message to a client that has gone is lost.</summary>
    public void Send(string message)
    {
        var length = Encoding.UTF8.GetByteCount(message);
        if (length > ushort.MaxValue)
            throw new ArgumentException($"A message of {length} bytes can't be sent: the most is {ushort.MaxValue}.");
        var frame = new byte[sizeof(ushort) + length];
        BinaryPrimitives.WriteUInt16BigEndian(frame, (ushort)length);
        Encoding.UTF8.GetBytes(message, frame.AsSpan(sizeof(ushort)));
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

    /// <summary>Ends the line without a word.</summary>
    public void Cut() => client.Dispose();

    /// <summary>The next message; null when the line has ended.</summary>
    internal async Task<string?> Receive()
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
}
