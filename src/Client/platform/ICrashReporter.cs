namespace platform;

/// <summary>A service that collects what went wrong on players' devices.</summary>
public interface ICrashReporter
{
    void Log(string text);

    /// <summary>Reports an error that the program survived, with the texts logged before it.</summary>
    void ReportNonFatal(Exception error);

    void SetMetadata(string key, string value);
}
