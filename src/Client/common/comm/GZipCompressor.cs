using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Velmora.Bits;

namespace common;

/// <summary>Long texts travel as Base64 of gzip data.</summary>
public static class GZipCompressor
{
    private const int LoggedOfBadText = 30;

    public static string CompressString(string text) => Convert.ToBase64String(Compress(Encoding.UTF8.GetBytes(text)));

    /// <summary>Answers a text that isn't compressed as it stands.</summary>
    public static string DecompressString(string text)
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

    public static string DecompressBytes(byte[] compressedData) => Gzip.ReadText(compressedData);

    /// <summary>Whether it may be; only reading it shows whether it is.</summary>
    public static bool IsBase64(string text) => text.Length > 0 && text.Length % 4 == 0 && text.AsSpan().IndexOfAny(" \t\r\n") < 0;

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
        var bytes = new byte[BinaryPrimitives.ReadInt32LittleEndian(data)];
        Gzip.Open(data[sizeof(int)..]).ReadExactly(bytes);
        return Encoding.UTF8.GetString(bytes);
    }

    private static byte[] Compress(byte[] bytes)
    {
        var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal))
            gzip.Write(bytes);
        return packed.ToArray();
    }
}
