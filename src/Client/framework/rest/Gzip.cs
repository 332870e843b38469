using System.IO.Compression;

namespace Velmora.Bits;

public static class Gzip
{
    /// <summary>True if the data starts like gzip data; it may still fail to unpack.</summary>
    public static bool IsPacked(ReadOnlySpan<byte> data) => data is [0x1F, 0x8B, ..];

    public static GZipStream Open(byte[] data) => new(new MemoryStream(data), CompressionMode.Decompress);

    public static string ReadText(byte[] data) => new StreamReader(Open(data)).ReadToEnd();
}
