namespace Quillnet;

/// <summary>Cuts a stream into payloads, wherever its pieces begin and end.</summary>
internal sealed class FrameReader(Stream stream, Header headerIO, int maxMessageSize)
{
    private readonly BufferedStream stream = new(stream, 16 << 10);
    private readonly byte[] header = new byte[headerIO.size];

    /// <summary>Waits for the next payload. False when the stream has ended or can't be trusted any more.</summary>
    public bool ReadMessageBlocking(out byte[] content)
    {
        content = [];
        if (!ReadExactly(header))
            return false;
        var length = headerIO.ReadLength(header);
        if (length < 0 || length > maxMessageSize)
        {
            Logger.LogWarning($"frame over the size limit, closing: {length} bytes.");
            return false;
        }
        content = new byte[length];
        return ReadExactly(content);
    }

    private bool ReadExactly(byte[] buffer)
    {
        try
        {
            return stream.ReadAtLeast(buffer, buffer.Length, throwOnEndOfStream: false) == buffer.Length;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
