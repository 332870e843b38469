using Quillnet;
using Velmora.Bits;
using static common.LoggerController;

namespace common.comm;

/// <summary>Connects over TCP. Each attempt has a client of its own, so that the late events of an old one can't touch a new one.</summary>
public sealed class SocketConnectorV2(string host, int port, CommandsManager commandsManager) : Connector(host, port, commandsManager)
{
    private Client? client;
    private Action<bool>? m_connect_callback;

    // Counts the clients, to tell them apart in the log.
    private int socketId;

    private static bool ShowMessageDebug => LocalDataController.instance.ShowMessageDebug;

    public override void Connect(Action<bool> callback)
    {
        Disconnect();
        Common.headerIO = new UShortHeader();
        RouteLogToMainThread();
        socketId++;
        client = new() { MaxMessageSize = ushort.MaxValue, NoDelay = true };
        m_connect_callback = callback;
        client.Connect(m_host, m_port);
    }

    /// <summary>Messages that have arrived but were not handled yet are dropped.</summary>
    public override void Disconnect()
    {
        m_connect_callback = null;
        client?.Disconnect();
        client = null;
    }

    public override bool IsConnected() => client is { Connected: true };

    public override void Send(MMessage message)
    {
        if (socketId == 0)
        {
            Error($"tried to send message with code {message.Code} but client (SocketConnectorV2) is NULL", Module.Comm);
            return;
        }
        if (client == null)
        {
            Warning($"The message {message.Code} is dropped: the game server is not connected.", Module.Comm);
            return;
        }
        try
        {
            client.Send(m_encoder.Encode(message));
            if (ShowMessageDebug)
                Write($"SocketConnectorV2 ({socketId}) Message Sent: {message}", Module.Comm);
            RaiseSent();
        }
        catch (Exception e)
        {
            Error("Cannot send to socket: " + e.Message, Module.Comm);
        }
    }

    public override void OnUpdate()
    {
        if (client is not { } current)
            return;
        // A handler may disconnect or connect anew. What arrives meanwhile waits, so that a fast server can't hold up the frame.
        for (var left = current.ReceiveQueueCount; left > 0 && client == current && current.GetNextMessage(out var message); left--)
        {
            switch (message.eventType)
            {
                case EventType.Connected:
                    Write($"SocketConnectorV2 Socket ({socketId}) connected to: {m_host}", Module.Comm);
                    EndAttempt(connected: true);
                    if (client == current)
                        RaiseConnected();
                    break;
                case EventType.Data:
                    Receive(message.data!);
                    break;
                case EventType.Disconnected:
                    Write("Socket disconnected in SocketConnectorV2", Module.Comm);
                    EndAttempt(connected: false);
                    break;
            }
        }
    }

    private void EndAttempt(bool connected)
    {
        // The callback may connect again, which stores the next one.
        var callback = m_connect_callback;
        m_connect_callback = null;
        callback?.Invoke(connected);
    }

    private void Receive(byte[] data)
    {
        MMessage message;
        try
        {
            message = m_decoder.Decode(data);
        }
        // The messages behind it still count: an echo may be among them.
        catch (FormatException e)
        {
            Error("A message of the game server is dropped: " + e.Message, Module.Comm);
            return;
        }
        if (ShowMessageDebug)
            Write($"SocketConnectorV2 ({socketId}) Message Received:  {message}", Module.Comm);
        m_commands_manager.ExecuteCommand(message);
    }

    private static void RouteLogToMainThread()
    {
        var dispatcher = MainThreadDispatcher.Instance;
        Logger.Log = line => dispatcher.Enqueue(() => Write(line));
        Logger.LogWarning = line => dispatcher.Enqueue(() => Warning(line));
        Logger.LogError = line => dispatcher.Enqueue(() => Error(line));
    }
}
