using System.IO.Compression;

namespace Engine;

/// <summary>Unpacks gzip data from outside, where a few kilobytes can stand for gigabytes.</summary>
public static class Gzip
{
    /// <summary>True if the data starts like gzip data; it may still fail to unpack.</summary>
    public static bool IsPacked(ReadOnlySpan<byte> data) => data is [0x1F, 0x8B, ..];

    /// <summary>Unpacks a text of at most <see cref="WebMessage.TextLimit"/> bytes: UTF-8, or what its byte order mark says.</summary>
    public static string ReadText(byte[] packed) => new StreamReader(new MemoryStream(Unpack(packed, WebMessage.TextLimit))).ReadToEnd();

    /// <summary>Data that is cut off is noticed only with the runtime option UseStrictValidation, which Directory.Build.props sets.</summary>
    /// <param name="limit">The most bytes that the result may have.</param>
    /// <exception cref="InvalidDataException">The data is damaged, cut off or too large.</exception>
    public static byte[] Unpack(byte[] packed, int limit)
    {
        using var gzip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        using var unpacked = new MemoryStream();
        var buffer = new byte[16 << 10];
        for (int count; (count = gzip.Read(buffer)) > 0;)
        {
            if (unpacked.Length + count > limit)
                throw new InvalidDataException($"Unpacked, the data is larger than {limit} bytes.");
            unpacked.Write(buffer, 0, count);
        }
        return unpacked.ToArray();
    }
}
