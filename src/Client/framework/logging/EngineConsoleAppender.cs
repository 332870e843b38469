using Engine;

namespace Velmora.Bits.Logging;

/// <summary>A destination of the framework's log. The configuration names its class and gives it its layout.</summary>
public abstract class LogAppender
{
    public PatternLayout Layout { get; set; } = new("%m");

    public abstract void Append(LoggingEvent loggingEvent);
}

/// <summary>Writes to the engine's log. The game's own logger, and with it the log that is uploaded, gets nothing.</summary>
public sealed class EngineConsoleAppender : LogAppender
{
    public override void Append(LoggingEvent loggingEvent)
    {
        var log = Host.Current.Log;
        // The engine ends its lines itself.
        var text = Layout.Render(loggingEvent).TrimEnd('\n');
        if (loggingEvent.Level >= VelmoraLogLevel.Error)
            log.Error(text);
        else if (loggingEvent.Level == VelmoraLogLevel.Warn)
            log.Warning(text);
        else
            log.Info(text);
    }
}
