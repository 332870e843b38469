using System.Globalization;
using Engine;

namespace common;

/// <summary>The lines of a running match on the disk, for a look after a crash. A disk that refuses is reported once and otherwise ignored.</summary>
internal sealed class MatchLogFile(string path, Log console)
{
    private bool hasComplained;

    public bool Exists => File.Exists(path);

    public void Append(string text) => Try(() =>
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllText(path, text);
    });

    public void Clear() => Try(() =>
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "");
    });

    public string[] ReadLines()
    {
        string[] lines = [];
        Try(() => lines = File.Exists(path) ? File.ReadAllLines(path) : []);
        return lines;
    }

    private void Try(Action access)
    {
        try
        {
            access();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!hasComplained)
                console.Warning($"The match log {path} can't be used: {e.Message}");
            hasComplained = true;
        }
    }

    /// <summary>When a line was written; its time stands before the first "-".</summary>
    public static bool TryReadTime(string line, out DateTime time) =>
        DateTime.TryParse(line.Split('-')[0], CultureInfo.CurrentCulture, DateTimeStyles.None, out time) && line.Contains('-');
}
