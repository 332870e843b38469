namespace Quillnet;

/// <summary>Writes payloads with their headers.</summary>
internal sealed class FrameWriter(Stream stream, Header headerIO)
{
    private byte[] payload = [];

    /// <summary>Sends all of them in one write, so that they don't travel in a packet each.</summary>
    public bool SendMessagesBlocking(byte[][] messages)
    {
        try
        {
            var packetSize = messages.Sum(message => headerIO.size + message.Length);
            if (payload.Length < packetSize)
                payload = new byte[packetSize];
            var position = 0;
            foreach (var message in messages)
            {
                headerIO.WriteLength(message.Length, payload.AsSpan(position));
                message.CopyTo(payload, position + headerIO.size);
                position += headerIO.size + message.Length;
            }
            stream.Write(payload, 0, packetSize);
            return true;
        }
        catch (Exception e)
        {
            Logger.Log($"Send: stream.Write exception: {e.Message}");
            return false;
        }
    }
}
