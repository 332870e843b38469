using System.Collections.Concurrent;
using System.Text;

namespace LocalServer;

/// <summary>A connection within this process: two queues of payloads. It has no thread; its owner calls <see cref="Deliver"/>.</summary>
public sealed class QueueConnection : GameConnection
{
    private readonly GamePort port;
    private volatile bool isCut;

    internal QueueConnection(GamePort port) => this.port = port;

    public ConcurrentQueue<byte[]> ToServer { get; } = new();

    public ConcurrentQueue<byte[]> ToClient { get; } = new();

    /// <summary>True once the port has noticed the end. Payloads sent before may still wait in <see cref="ToClient"/>.</summary>
    public bool IsClosed { get; private set; }

    public override void Cut() => isCut = true;

    /// <summary>Lets the server handle what the client has sent, and the end of the connection.</summary>
    public void Deliver()
    {
        while (!isCut && ToServer.TryDequeue(out var payload))
            port.Receive(this, Encoding.UTF8.GetString(payload));
        if (!isCut || IsClosed)
            return;
        IsClosed = true;
        port.Close(this);
    }

    private protected override void Write(byte[] payload)
    {
        if (!isCut)
            ToClient.Enqueue(payload);
    }
}
