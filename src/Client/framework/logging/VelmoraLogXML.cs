using System.Xml.Linq;

namespace Velmora.Bits.Logging;

/// <summary>Edits a configuration file of the framework's log, for tools. Errors of the file and of its XML reach the caller.</summary>
public sealed class VelmoraLogXML(string file)
{
    private const string Pattern = "%date{dd/MM/yyyy HH:mm:ss:fff} - %-5p - %c{1}:%L - %m%n";

    public XDocument GetXMLDocument() => XDocument.Load(file);

    /// <summary>Adds the appender unless the file has one of that name.</summary>
    public XDocument AddAppender(string appenderClassName, string appenderClassPath)
    {
        if (!AppenderExistsInXMLFile(appenderClassName))
            AddAppenderToXMLFile(appenderClassName, appenderClassPath);
        return GetXMLDocument();
    }

    public bool AppenderExistsInXMLFile(string appenderClassName) => FindAppender(GetXMLDocument(), appenderClassName) != null;

    public void AddAppenderToXMLFile(string appenderClassName, string appenderClassPath)
    {
        var document = GetXMLDocument();
        if (document.Descendants("logging").FirstOrDefault() is { } section)
        {
            var pattern = new XElement("param", new XAttribute("name", "ConversionPattern"), new XAttribute("value", Pattern));
            var layout = new XElement("layout", new XAttribute("type", nameof(PatternLayout)), pattern);
            section.Add(new XElement("appender", new XAttribute("name", appenderClassName), new XAttribute("type", appenderClassPath), layout));
            section.Descendants("root").FirstOrDefault()?.Add(new XElement("appender-ref", new XAttribute("ref", appenderClassName)));
        }
        document.Save(file);
    }

    public void SetLoggingLevel(string newValue) => GetXMLDocWithMyLoggingLevel(newValue).Save(file);

    /// <summary>The file's document with another level; the file stays as it is.</summary>
    public XDocument GetXMLDocWithMyLoggingLevel(string logLevel)
    {
        var document = GetXMLDocument();
        var level = document.Descendants("root").Elements("level").Attributes().FirstOrDefault()
            ?? throw new FormatException($"{file} has no <level value=…> in its <root>.");
        level.Value = logLevel;
        return document;
    }

    internal static XElement? FindAppender(XDocument document, string name) =>
        document.Descendants("appender").FirstOrDefault(appender => appender.Attribute("name")?.Value == name);
}
