namespace LocalServer;

/// <summary>A log that a client sent.</summary>
public sealed record ReceivedLog(string Type, string? UserId, string Text);

public sealed class ReceivedLogs(string folder)
{
    private const int Kept = 50;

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
            logs.Add(log);
            if (logs.Count > Kept)
                logs.RemoveAt(0);
            Directory.CreateDirectory(folder);
            var type = string.Concat(log.Type.Where(char.IsAsciiLetterOrDigit));
            File.WriteAllText(Path.Combine(folder, $"{type}-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}.txt"), log.Text);
        }
    }
}
