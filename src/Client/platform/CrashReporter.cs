using Engine;

namespace platform;

/// <summary>A service that collects what went wrong on players' devices.</summary>
public interface ICrashReporter
{
    void Log(string text);

    /// <summary>Reports an error that the program survived, with the texts logged before it.</summary>
    void ReportNonFatal(Exception error);

    void SetMetadata(string key, string value);
}

/// <summary>Keeps the reports in a file of this device.</summary>
public sealed class CrashReportFile(string path, Log log) : ICrashReporter
{
    private Task writing = Task.CompletedTask;

    public void Log(string text) => Write($"log: {text}");

    public void ReportNonFatal(Exception error) => Write($"error: {error.Message}\n{error.StackTrace}");

    public void SetMetadata(string key, string value) => Write($"{key} = {value}");

    private void Write(string text) => writing = writing.ContinueWith(_ =>
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.AppendAllText(path, text + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Warning($"A crash report can't be written to {path}: {e.Message}");
        }
    }, TaskScheduler.Default);
}
