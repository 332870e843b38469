using System.Globalization;
using System.Text;
using Engine;

namespace common;

/// <summary>The lines of a running match on the disk, for a look after a crash. A disk that refuses is reported once and otherwise ignored.</summary>
internal sealed class MatchLogFile(string path, Log console)
{
    private readonly Lock access = new();

    /// <summary>Open while lines come. Each goes to the disk at once, on the frame's thread, and opening the file takes far longer than writing the line.</summary>
    private FileStream? stream;

    private bool hasComplained;

    public bool Exists => File.Exists(path);

    public void Append(string text) => Try(() =>
    {
        stream ??= Open(FileMode.Append);
        stream.Write(Encoding.UTF8.GetBytes(text));
    });

    public void Clear() => Try(() =>
    {
        Close();
        Open(FileMode.Create).Dispose();
    });

    public void Close() => Try(() =>
    {
        stream?.Dispose();
        stream = null;
    });

    public string[] ReadLines()
    {
        string[] lines = [];
        Try(() => lines = File.Exists(path) ? File.ReadAllLines(path) : []);
        return lines;
    }

    private FileStream Open(FileMode mode)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return new(path, mode, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
    }

    private void Try(Action use)
    {
        // Two threads at one file would be refused, and a line or a clearing lost.
        lock (access)
            TryAlone(use);
    }

    private void TryAlone(Action use)
    {
        try
        {
            use();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!hasComplained)
                console.Warning($"The match log {path} can't be used: {e.Message}");
            hasComplained = true;
        }
    }

    /// <summary>Without a "-", which ends the time in a line.</summary>
    public static string WriteTime(DateTime time) => time.ToString("G", CultureInfo.InvariantCulture);

    /// <summary>When a line was written.</summary>
    public static bool TryReadTime(string line, out DateTime time) =>
        DateTime.TryParse(line.Split('-')[0], CultureInfo.InvariantCulture, out time) && line.Contains('-');
}
