using System.Collections.Concurrent;
using Engine;

namespace Quillnet;

/// <summary>The settings of connections, and the events that they report to the main thread.</summary>
public abstract class Common
{
    private static readonly PerHost<Header> header = new(static () => new IntHeader());
    private static readonly PerHost<Transport?> transport = new();

    protected ConcurrentQueue<Message> receiveQueue = new();

    /// <summary>The header of every connection made from now on.</summary>
    public static Header headerIO { get => header.Value; set => header.Value = value; }

    /// <summary>What carries the connections made from now on, if it isn't TCP.</summary>
    public static Transport? Transport { get => transport.Value; set => transport.Value = value; }

    /// <summary>Small messages go out at once instead of waiting for company.</summary>
    public bool NoDelay { get; set; } = true;

    /// <summary>In bytes, for both directions.</summary>
    public int MaxMessageSize { get; set; } = 16 << 10;

    /// <summary>In milliseconds.</summary>
    public int SendTimeout { get; set; } = 5000;

    /// <summary>How many events a frame has to take. Whoever takes them until there are none can be held up by a server that is faster.</summary>
    public int ReceiveQueueCount => receiveQueue.Count;

    /// <summary>Takes the oldest event; false when there is none.</summary>
    public bool GetNextMessage(out Message message) => receiveQueue.TryDequeue(out message);
}
