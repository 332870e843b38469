using System.Text;

namespace LocalServer;

/// <summary>The connection to one client, over which texts travel in UTF-8.</summary>
public abstract class GameConnection
{
    /// <summary>Any thread may send. A message to a client that has gone is lost.</summary>
    public void Send(string message)
    {
        var payload = Encoding.UTF8.GetBytes(message);
        if (payload.Length > ushort.MaxValue)
            throw new ArgumentException($"A message of {payload.Length} bytes can't be sent: the most is {ushort.MaxValue}.");
        Write(payload);
    }

    /// <summary>Closes the connection without a message. The port notices it later, never within this call.</summary>
    public abstract void Cut();

    private protected abstract void Write(byte[] payload);
}
