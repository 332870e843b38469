namespace Engine;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogLine(LogLevel Level, string Text, Exception? Exception)
{
    /// <summary>What the console shows before the text, in place of the level.</summary>
    public string? Heading { get; init; }

    public override string ToString() => $"{Heading ?? $"{Level}: "}{Text}{(Exception == null ? "" : $"\n{Exception}")}";
}

/// <summary>What the engine has to say. Each host has its own; the game listens to <see cref="Written"/>. Any thread may write.</summary>
public sealed class Log
{
    public event Action<LogLine>? Written;

    public void Info(string text) => Write(new(LogLevel.Info, text, null));

    public void Warning(string text) => Write(new(LogLevel.Warning, text, null));

    public void Error(string text, Exception? exception = null) => Write(new(LogLevel.Error, text, exception));

    public void Write(LogLine line)
    {
        if (Written is not { } written)
            return;
        foreach (var listener in written.GetInvocationList())
        {
            // A listener that fails can't be reported through itself.
            try { ((Action<LogLine>)listener)(line); }
            catch (Exception e) { Console.Error.WriteLine($"A listener of the log failed: {e}"); }
        }
    }
}
