/*
 * Writes each log to disk and then adds it to a list in memory, under one lock; readers see only
 * the list, which starts empty after a restart though the files remain.
 */
using System.Globalization;

namespace LocalServer;

/// <summary>A log that a client sent.</summary>
public sealed record ReceivedLog(string Type, string? UserId, string Text);

/// <summary>Keeps the newest logs, each also in a file whose name begins with its time.</summary>
public sealed class ReceivedLogs(string folder)
{
    private const int Kept = 50;
    private const int KeptFiles = 1000;
    private const int LongestName = 40;

    private readonly List<ReceivedLog> logs = [];

    public IReadOnlyList<ReceivedLog> All
    {
        get
        {
            lock (logs)
                return [.. logs];
        }
    }

    public void Add(ReceivedLog log)
    {
        lock (logs)
        {
            // If this throws, the list stays unchanged.
            Write(log);
            logs.Add(log);
            if (logs.Count > Kept)
                logs.RemoveAt(0);
        }
    }

    private void Write(ReceivedLog log)
    {
        Directory.CreateDirectory(folder);
        var time = DateTime.UtcNow.ToString("yyyyMMdd-HHmmss-fffffff", CultureInfo.InvariantCulture);
        // A type such as "../a b" becomes "ab", so it adds no separators to the path.
        var type = string.Concat(log.Type.Where(char.IsAsciiLetterOrDigit).Take(LongestName));
        File.WriteAllText(Path.Combine(folder, $"{time}-{type}.txt"), log.Text);
        // The times have a fixed width, so ordinal order is by age and the newest are skipped.
        foreach (var old in Directory.GetFiles(folder).Order(StringComparer.Ordinal).SkipLast(KeptFiles))
            File.Delete(old);
    }
}
