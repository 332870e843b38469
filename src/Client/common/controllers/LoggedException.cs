namespace common;

/// <summary>An error that the engine reported as text, for the crash reporter.</summary>
public sealed class LoggedException(string message, string customStacktrace) : Exception(message)
{
    public override string StackTrace => customStacktrace;
}
