using System.Runtime.CompilerServices;
using Engine;

namespace Velmora.Bits.Logging;

public enum VelmoraLogLevel { Debug, Info, Warn, Error, Fatal, Off }

/// <param name="Logger">The full name of the class that logs.</param>
public sealed record LoggingEvent(DateTime Time, VelmoraLogLevel Level, string Logger, int Line, string Message);

/// <summary>The log of one framework class. It holds only the name: level and appenders are those of the current host.</summary>
public sealed class VelmoraLogger(Type owner)
{
    public void Debug(string message, [CallerLineNumber] int line = 0) => Write(VelmoraLogLevel.Debug, message, line);

    public void Info(string message, [CallerLineNumber] int line = 0) => Write(VelmoraLogLevel.Info, message, line);

    public void Warn(string message, [CallerLineNumber] int line = 0) => Write(VelmoraLogLevel.Warn, message, line);

    public void Error(string message, [CallerLineNumber] int line = 0) => Write(VelmoraLogLevel.Error, message, line);

    public void Fatal(string message, [CallerLineNumber] int line = 0) => Write(VelmoraLogLevel.Fatal, message, line);

    private void Write(VelmoraLogLevel level, string message, int line)
    {
        var configuration = VelmoraConsoleLogLoader.Current;
        if (level < configuration.Level)
            return;
        var loggingEvent = new LoggingEvent(Host.Current.Time.Now.LocalDateTime, level, owner.FullName!, line, message);
        foreach (var appender in configuration.Appenders)
            appender.Append(loggingEvent);
    }
}
