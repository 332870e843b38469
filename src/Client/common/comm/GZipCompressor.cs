using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.IO.Compression;
using System.Text;
using Engine;

namespace common;

/// <summary>Long texts travel as Base64 of gzip data.</summary>
public static class GZipCompressor
{
    private const int LoggedOfBadText = 30;

    public static string CompressString(string text) => Convert.ToBase64String(Compress(Encoding.UTF8.GetBytes(text)));

    /// <summary>Never fails: a text that isn't compressed, or can't be unpacked, is returned as it is.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? DecompressString(string? text)
    {
        if (!IsBase64(text))
            return text;
        try
        {
            var data = Convert.FromBase64String(text);
            return IsGZipCompressedData(data) ? DecompressBytes(data) : text;
        }
        catch (Exception e) when (e is FormatException or InvalidDataException or IOException)
        {
            LoggerController.Error($"{e.Message}\n{text.Max(LoggedOfBadText)}");
            return text;
        }
    }

    /// <exception cref="InvalidDataException">The data is damaged, cut off or too large.</exception>
    public static string DecompressBytes(byte[] compressedData) => Gzip.ReadText(compressedData);

    /// <summary>True if the text has the shape of Base64; it may still fail to decode.</summary>
    public static bool IsBase64([NotNullWhen(true)] string? text) => !text.IsNullOrEmpty() && text.Length % 4 == 0 && text.AsSpan().IndexOfAny(" \t\r\n") < 0;

    public static bool IsGZipCompressedData(ReadOnlySpan<byte> data) => Gzip.IsPacked(data);

    /// <summary>With the number of bytes of the text in front, for readers that need it beforehand.</summary>
    public static string CompressStringWithLen(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var length = new byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        return Convert.ToBase64String([.. length, .. Compress(bytes)]);
    }

    public static string DecompressStringWithLen(string text)
    {
        var data = Convert.FromBase64String(text);
        var length = BinaryPrimitives.ReadInt32LittleEndian(data);
        var bytes = Gzip.Unpack(data[sizeof(int)..], WebMessage.TextLimit);
        return length >= 0 && length <= bytes.Length
            ? Encoding.UTF8.GetString(bytes, 0, length)
            : throw new InvalidDataException($"The text should have {length} bytes, but it has {bytes.Length}.");
    }

    private static byte[] Compress(byte[] bytes)
    {
        var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal))
            gzip.Write(bytes);
        return packed.ToArray();
    }
}
