using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;
using System.Threading.Channels;

namespace LocalServer;

/// <summary>
/// A connection over TCP: each payload follows its length in two bytes, the higher one first. Payloads wait in a queue, because
/// whoever sends them holds the server's lock, and a client that doesn't read may hold up only itself.
/// </summary>
internal sealed class TcpConnection : GameConnection
{
    /// <summary>In bytes. A client never gets nearly as much at once, so one that leaves more waiting has stopped reading.</summary>
    private const int LongestQueue = 1 << 20;

    private static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(5);

    private readonly TcpClient client;
    private readonly NetworkStream stream;
    private readonly Channel<byte[]> queue = Channel.CreateUnbounded<byte[]>(new() { SingleReader = true });
    private readonly Task sending;
    private int queuedBytes;

    public TcpConnection(TcpClient client)
    {
        this.client = client;
        client.NoDelay = true;
        stream = client.GetStream();
        sending = SendQueue();
    }

    /// <summary>What was sent before still leaves.</summary>
    public override void Cut()
    {
        if (queue.Writer.TryComplete())
            _ = Close();
    }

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
        if (Interlocked.Add(ref queuedBytes, frame.Length) <= LongestQueue)
            queue.Writer.TryWrite(frame);
        else
            client.Dispose();
    }

    private async Task SendQueue()
    {
        try
        {
            await foreach (var frame in queue.Reader.ReadAllAsync())
            {
                await stream.WriteAsync(frame);
                Interlocked.Add(ref queuedBytes, -frame.Length);
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            Cut();
        }
    }

    private async Task Close()
    {
        await Task.WhenAny(sending, Task.Delay(longestFarewell, TimeProvider.System));
        client.Dispose();
    }
}
