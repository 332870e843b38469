/*
 * Runs a TCP connection from the address look-up to its last event. Start launches the receive
 * thread, which connects, reports Connected, starts the send thread and then turns frames into
 * Data events until the stream ends. Send only queues a payload and signals the send thread, so
 * the caller doesn't wait for the network. Either thread, or End, stops the other through Close,
 * and Live reports Disconnected last.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;

namespace Quillnet;

/// <summary>
/// One attempt to connect and all that comes of it, on two threads of its own. The next attempt is another object, so
/// that the end of an old connection can't touch a new one.
/// </summary>
internal sealed class TcpConnection(Client settings, ConcurrentQueue<Message> receiveQueue) : IConnection
{
    private const int connectionId = 0;
    private const int messageQueueSizeWarning = 100_000;
    private static readonly TimeSpan betweenWarnings = TimeSpan.FromSeconds(10);

    private readonly Header headerIO = Common.headerIO;
    private readonly SafeQueue<byte[]> sendQueue = new();
    private readonly ManualResetEventSlim sendPending = new();
    private readonly CancellationTokenSource ending = new();
    private volatile Socket? socket;
    private volatile bool isConnecting = true;
    private Thread? receiveThread;

    public bool IsConnecting => isConnecting;

    public bool IsConnected => socket is { Connected: true };

    public TcpConnection Start(string ip, int port)
    {
        receiveThread = new(() => Live(ip, port)) { IsBackground = true, Name = "Socket receive" };
        receiveThread.Start();
        return this;
    }

    public void Send(byte[] data)
    {
        sendQueue.Enqueue(data);
        sendPending.Set();
    }

    public void End()
    {
        Close();
        // Live queues Disconnected before its thread ends, so the event is there when Join
        // returns. Called on the receive thread itself, this would wait forever.
        receiveThread?.Join();
    }

    private void Live(string ip, int port)
    {
        try
        {
            if (Connect(ip, port))
                ReceiveLoop();
        }
        finally
        {
            // Closed and no longer connecting before the event is queued, so that whoever takes
            // Disconnected can call Client.Connect at once without being ignored.
            Close();
            isConnecting = false;
            receiveQueue.Enqueue(new(connectionId, EventType.Disconnected));
        }
    }

    private bool Connect(string ip, int port)
    {
        try
        {
            // A look-up can't be called off, but nobody has to wait for it.
            var addresses = settings.LookUp(ip).WaitAsync(ending.Token).GetAwaiter().GetResult();
            // If Close ran before this socket existed, the cancelled token still makes
            // ConnectAsync throw, and Live's own Close disposes of the socket.
            socket = new(SocketType.Stream, ProtocolType.Tcp);
            socket.ConnectAsync(addresses, port, ending.Token).AsTask().GetAwaiter().GetResult();
            socket.NoDelay = settings.NoDelay;
            socket.SendTimeout = settings.SendTimeout;
            // Cleared only once the socket is connected: with both properties false in between,
            // Client.Connect would start a second attempt.
            isConnecting = false;
            return true;
        }
        catch (Exception e) when (ending.IsCancellationRequested)
        {
            Logger.Log($"Client Recv Exception: {e.Message}");
        }
        catch (SocketException e)
        {
            Logger.LogError($"Client Recv: failed to connect to ip={ip} port={port} reason={e.Message}");
        }
        catch (Exception e)
        {
            Logger.LogError($"Client Recv Exception: {e.Message}");
        }
        return false;
    }

    private void ReceiveLoop()
    {
        try
        {
            using var stream = new NetworkStream(socket!);
            new Thread(() => SendLoop(stream)) { IsBackground = true, Name = "Socket send" }.Start();
            var reader = new FrameReader(stream, headerIO, settings.MaxMessageSize);
            var lastWarning = TimeProvider.System.GetTimestamp();
            receiveQueue.Enqueue(new(connectionId, EventType.Connected));
            while (reader.ReadMessageBlocking(out var content))
            {
                receiveQueue.Enqueue(new(connectionId, EventType.Data, content));
                if (receiveQueue.Count > messageQueueSizeWarning && TimeProvider.System.GetElapsedTime(lastWarning) > betweenWarnings)
                {
                    Logger.LogWarning($"events waiting to be read: {receiveQueue.Count}");
                    lastWarning = TimeProvider.System.GetTimestamp();
                }
            }
        }
        // Closed under the read.
        catch (Exception e)
        {
            Logger.Log($"ReceiveLoop: finished receive function for connectionId={connectionId} reason: {e.Message}");
        }
    }

    private void SendLoop(Stream stream)
    {
        var writer = new FrameWriter(stream, headerIO);
        try
        {
            // A payload queued between Reset and TryDequeueAll is sent in this pass and leaves the
            // signal set; the next pass then finds nothing and waits again. A failed write ends
            // the loop. Once the token is cancelled, Wait throws, and payloads still queued are
            // dropped.
            do
            {
                sendPending.Wait(ending.Token);
                // Before the queue is emptied: what comes after that sets it again.
                sendPending.Reset();
            }
            while (!sendQueue.TryDequeueAll(out var messages) || writer.SendMessagesBlocking(messages));
        }
        catch (OperationCanceledException)
        {
            // The connection has ended.
        }
        // After a failed write this wakes the receive thread from its read, so that Live can
        // report the end.
        Close();
    }

    /// <summary>Ends whatever the threads wait for. Any thread may call.</summary>
    private void Close()
    {
        ending.Cancel();
        socket?.Dispose();
    }
}
