using System.IO.Compression;

namespace common;

/// <summary>Long texts travel as Base64 of gzip data.</summary>
public static class GZipCompressor
{
    private const int LoggedOfBadText = 30;

    /// <summary>Answers a text that isn't compressed as it stands.</summary>
    public static string DecompressString(string text)
    {
        if (!IsBase64(text))
            return text;
        try
        {
            var data = Convert.FromBase64String(text);
            return data is [0x1F, 0x8B, ..] ? new StreamReader(new GZipStream(new MemoryStream(data), CompressionMode.Decompress)).ReadToEnd() : text;
        }
        catch (Exception e) when (e is FormatException or InvalidDataException or IOException)
        {
            LoggerController.Write($"{e.Message}\n{text.Max(LoggedOfBadText)}", logLevel: LoggerController.LogLevel.Error);
            return text;
        }
    }

    private static bool IsBase64(string text) => text.Length > 0 && text.Length % 4 == 0 && text.AsSpan().IndexOfAny(" \t\r\n") < 0;
}
