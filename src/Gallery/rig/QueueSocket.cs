using LocalServer;
using Quillnet;

namespace Gallery;

/// <summary>A game's end of a socket without TCP. Payloads travel as bytes, so the codecs of both sides run.</summary>
/// <param name="port">Null while the server is stopped.</param>
/// <param name="chance">Decides for each connect and message whether the answer is there at once.</param>
internal sealed class QueueSocket(Quillnet.Client settings, Action<Message> report, Func<GamePort?> port, Random chance) : IConnection
{
    private QueueConnection? server;
    private bool hasEnded;

    public bool IsConnecting => server == null && !hasEnded;

    public bool IsConnected => server != null && !hasEnded;

    public void Send(byte[] data)
    {
        server!.ToServer.Enqueue(data);
        Hurry();
    }

    /// <summary>A server on the same machine may answer before the game's step comes to its socket, or only after the step.</summary>
    public void Hurry()
    {
        if (chance.Next(2) == 0)
            return;
        ToServer();
        ToGame();
    }

    public void End()
    {
        if (hasEnded)
            return;
        hasEnded = true;
        report(new(0, EventType.Disconnected));
    }

    /// <summary>Connects, or hands the server what the game has sent.</summary>
    public void ToServer()
    {
        if (IsConnecting)
            Connect();
        server?.Deliver();
        if (!hasEnded)
            return;
        server?.Cut();
        server?.Deliver();
    }

    /// <summary>Hands the game what the server has sent.</summary>
    /// <returns>False when both sides know that the connection has ended.</returns>
    public bool ToGame()
    {
        while (IsConnected && server!.ToClient.TryDequeue(out var payload))
        {
            // Over TCP, too, a message above the limit ends the connection.
            if (payload.Length > settings.MaxMessageSize)
                End();
            else
                report(new(0, EventType.Data, payload));
        }
        if (server is { IsClosed: true })
            End();
        return !hasEnded || server is { IsClosed: false };
    }

    private void Connect()
    {
        server = port()?.ConnectByQueues();
        server?.Deliver();
        if (server is { IsClosed: false })
            report(new(0, EventType.Connected));
        else
            End();
    }
}
