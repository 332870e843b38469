/*
 * Turns each report into an entry with its time and appends it to a file in the background. The
 * writes form one chain of tasks, so entries keep their order and Dispose can wait for the last.
 */
using Engine;

namespace platform;

/// <summary>Takes the place of a service for crash reports: it writes them to a file on this device.</summary>
public sealed class LocalReports(Host host, string path) : ICrashReporter, IDisposable
{
    private const long LongestFile = 1 << 20;

    private readonly Lock order = new();
    private Task writing = Task.CompletedTask;

    void ICrashReporter.Log(string text) => Write("crash log", text);

    void ICrashReporter.ReportNonFatal(Exception error) => Write("crash", $"{error.Message}\n{error.StackTrace}".TrimEnd());

    void ICrashReporter.SetMetadata(string key, string value) => Write("crash data", $"{key}={value}");

    /// <summary>Returns when everything is in the file.</summary>
    public void Dispose() => writing.Wait();

    private void Write(string kind, string text)
    {
        var line = $"{host.Time.Now:u} {kind}: {text}\n";
        // Two threads that continued the same task would split the chain, and Dispose would miss
        // one branch.
        lock (order)
            writing = writing.ContinueWith(_ => Append(line), TaskScheduler.Default);
    }

    private void Append(string line)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Checked before appending, so one entry can take the file past 1,048,576 bytes; the
            // next then moves it to ".old", replacing what was there.
            if (new FileInfo(path) is { Exists: true, Length: > LongestFile })
                File.Move(path, path + ".old", overwrite: true);
            File.AppendAllText(path, line);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            host.Log.Warning($"A report can't be written to {path}: {e.Message}");
        }
    }
}
