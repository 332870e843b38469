using System.Globalization;
using System.Text;

namespace LocalServer;

/// <summary>A log that a client sent.</summary>
public sealed record ReceivedLog(string Type, string? UserId, string Text);

/// <summary>Keeps the newest logs, each also in a file that is named by its time and sender. Anybody may send one, so everything here has a limit.</summary>
public sealed class ReceivedLogs(string folder, TimeProvider time)
{
    /// <summary>Of a longer log the end is kept.</summary>
    public const int LongestText = 500_000;

    private const int Kept = 20;
    private const int KeptFiles = 200;
    private const int LongestName = 40;

    private readonly List<ReceivedLog> logs = [];
    private int received;

    /// <summary>The newest last.</summary>
    public IReadOnlyList<ReceivedLog> All
    {
        get
        {
            lock (logs)
                return [.. logs];
        }
    }

    internal void Add(ReceivedLog log)
    {
        static string Short(string name) => name[..Math.Min(name.Length, LongestName)];
        log = new(Short(log.Type), log.UserId == null ? null : Short(log.UserId), log.Text[Math.Max(0, log.Text.Length - LongestText)..]);
        lock (logs)
        {
            Write(log);
            logs.Add(log);
            if (logs.Count > Kept)
                logs.RemoveAt(0);
        }
    }

    internal void RemoveOf(string userId)
    {
        lock (logs)
        {
            logs.RemoveAll(log => log.UserId == userId);
            if (!Directory.Exists(folder))
                return;
            foreach (var file in Directory.GetFiles(folder, "*" + EndOfName(userId)))
                File.Delete(file);
        }
    }

    private static string ForFileName(string? text) => string.Concat((text ?? "").Where(char.IsAsciiLetterOrDigit));

    private static string EndOfName(string? userId) => $"-user{ForFileName(userId)}.txt";

    private void Write(ReceivedLog log)
    {
        Directory.CreateDirectory(folder);
        var now = time.GetUtcNow().ToString("yyyyMMdd-HHmmss", CultureInfo.InvariantCulture);
        var name = $"{now}-{++received:0000}-{ForFileName(log.Type)}{EndOfName(log.UserId)}";
        File.WriteAllBytes(Path.Combine(folder, name), Encoding.UTF8.GetBytes(log.Text));
        foreach (var old in Directory.GetFiles(folder).Order(StringComparer.Ordinal).SkipLast(KeptFiles))
            File.Delete(old);
    }
}
