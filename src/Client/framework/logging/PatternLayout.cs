using System.Globalization;
using System.Text.RegularExpressions;

namespace Velmora.Bits.Logging;

/// <summary>
/// Renders a log event by a pattern: %date{format}, %p the level, %c{n} the last n parts of the logger's name, %L the line, %m the
/// message, %n a line break. A number after the % is a width; a negative one aligns to the left. Everything else stands as it is.
/// </summary>
public sealed partial class PatternLayout(string pattern)
{
    public string Render(LoggingEvent loggingEvent) => Conversions().Replace(pattern, match =>
    {
        var text = Convert(match.Groups["name"].Value, match.Groups["option"].Value, loggingEvent);
        _ = int.TryParse(match.Groups["width"].Value, CultureInfo.InvariantCulture, out var width);
        return width < 0 ? text.PadRight(-width) : text.PadLeft(width);
    });

    private static string Convert(string name, string option, LoggingEvent loggingEvent) => name switch
    {
        "date" => loggingEvent.Time.ToString(option, CultureInfo.InvariantCulture),
        "p" => loggingEvent.Level.ToString().ToUpperInvariant(),
        "c" when int.TryParse(option, out var parts) => string.Join('.', loggingEvent.Logger.Split('.').TakeLast(parts)),
        "c" => loggingEvent.Logger,
        "L" => loggingEvent.Line.ToString(CultureInfo.InvariantCulture),
        "m" => loggingEvent.Message,
        _ => "\n",
    };

    [GeneratedRegex(@"%(?<width>-?\d{1,3})?(?<name>date|[pcLmn])(?:\{(?<option>[^}]*)\})?")]
    private static partial Regex Conversions();
}
