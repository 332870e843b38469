/*
 * Builds the log's level and appenders from an XML document and keeps them as the current
 * configuration. LoadBase reads the embedded resource and passes it to Configure, which resolves
 * each appender reference of the root element to a class, creates it and gives it its layout. A
 * missing or unreadable resource throws to the caller of LoadBase, whereas faults found by
 * Configure are only logged.
 */
using System.Xml.Linq;
using Engine;

namespace Velmora.Bits.Logging;

/// <summary>Configures the framework's log for the current host.</summary>
public static class VelmoraConsoleLogLoader
{
    internal sealed record Configuration(VelmoraLogLevel Level, IReadOnlyList<LogAppender> Appenders);

    /// <summary>
    /// Until Configure succeeds, the level is Off and there are no appenders.
    /// </summary>
    private static readonly PerHost<Configuration> current = new(() => new(VelmoraLogLevel.Off, []));

    internal static Configuration Current => current.Value;

    /// <summary>Reads the resource "VelmoraLogConfig". The game calls this once, when it starts.</summary>
    public static void LoadBase() => Configure(ReadResource());

    public static XDocument ReadResource()
    {
        using var resource = typeof(VelmoraConsoleLogLoader).Assembly.GetManifestResourceStream("VelmoraLogConfig")
            ?? throw new FileNotFoundException("The program lacks its resource 'VelmoraLogConfig'.");
        return XDocument.Load(resource);
    }

    /// <summary>A faulty configuration is reported and changes nothing.</summary>
    public static void Configure(XDocument document)
    {
        try
        {
            var root = document.Descendants("root").Single();
            var level = Enum.Parse<VelmoraLogLevel>(Value(root.Element("level"), "value"), ignoreCase: true);
            // The list is built completely before the assignment, so one bad appender leaves the
            // former configuration whole.
            current.Value = new(level, [.. root.Elements("appender-ref").Select(reference => MakeAppender(document, Value(reference, "ref")))]);
        }
        catch (Exception e)
        {
            Host.Current.Log.Error($"Adding or validating the console appender in the XML configuration of the log failed: {e.Message}", e);
        }
    }

    private static LogAppender MakeAppender(XDocument document, string name)
    {
        var entry = VelmoraLogXML.FindAppender(document, name) ?? throw new FormatException($"There is no appender '{name}'.");
        var type = Type.GetType(Value(entry, "type"));
        // An unknown type name gives null and fails here as well, as does LogAppender itself,
        // which is no subclass of its own.
        if (type?.IsSubclassOf(typeof(LogAppender)) != true)
            throw new FormatException($"'{Value(entry, "type")}' is no class of appenders.");
        // The class needs a public constructor without arguments.
        var appender = (LogAppender)Activator.CreateInstance(type)!;
        appender.Layout = new(Value(entry.Element("layout")?.Element("param"), "value"));
        return appender;
    }

    /// <summary>
    /// A missing element is reported like a missing attribute, but with an empty name: without a
    /// level the message ends in "&lt;&gt;".
    /// </summary>
    private static string Value(XElement? element, string attribute) =>
        element?.Attribute(attribute)?.Value ?? throw new FormatException($"'{attribute}' is missing in <{element?.Name}>.");
}
