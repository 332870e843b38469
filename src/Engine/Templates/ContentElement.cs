/*
 * Reads an XML file into a tree of elements that remember their line and column for later
 * messages. The public Read sets up the reader and turns an XmlException into a problem; the
 * private one calls itself for each child element. Both work on one forward-only reader, so the
 * order of its calls matters.
 */
using System.Xml;

namespace Engine;

/// <summary>A text of a content file, with its place for messages.</summary>
internal sealed record Written(string Text, FilePlace Place);

/// <summary>An element of a content file as it is written.</summary>
internal sealed class ContentElement(string name, FilePlace place)
{
    public string Name { get; } = name;
    public FilePlace Place { get; } = place;
    public List<(string Name, Written Value)> Attributes { get; } = [];
    public List<ContentElement> Children { get; } = [];
    public Written? Text { get; private set; }

    /// <summary>Elements in small letters are data of their parent, the others are nodes.</summary>
    public bool IsData => char.IsLower(Name[0]);

    /// <summary>
    /// XML lets "Name" and "name" stand side by side; the first one written wins here.
    /// </summary>
    public Written? Attribute(string name)
    {
        foreach (var (known, value) in Attributes)
        {
            if (known.Equals(name, StringComparison.OrdinalIgnoreCase))
                return value;
        }
        return null;
    }

    /// <summary>Reads a whole file; null, with the reason among the problems, if it is no XML.</summary>
    public static ContentElement? Read(string file, Stream content, Problems problems)
    {
        var settings = new XmlReaderSettings
        {
            DtdProcessing = DtdProcessing.Prohibit,
            XmlResolver = null,
            IgnoreComments = true,
            IgnoreProcessingInstructions = true,
            MaxCharactersInDocument = 1 << 20,
        };
        try
        {
            using var reader = XmlReader.Create(content, settings);
            reader.MoveToContent();
            return Read(reader, file);
        }
        catch (XmlException e)
        {
            problems.Add(new(file, e.LineNumber, e.LinePosition), e.Message);
            return null;
        }
    }

    private static ContentElement Read(XmlReader reader, string file)
    {
        var lines = (IXmlLineInfo)reader;
        FilePlace Here() => new(file, lines.LineNumber, lines.LinePosition);
        // The root has depth 0, so 128 levels pass and the next one throws. As an XmlException it
        // becomes a problem in the caller, before the recursion can grow further.
        if (reader.Depth >= ExpansionLimit.MostDepth)
            throw new XmlException($"the file nests elements more than {ExpansionLimit.MostDepth} deep.", null, lines.LineNumber, lines.LinePosition);
        var element = new ContentElement(reader.Name, Here());
        // Must be asked before the reader moves to the attributes, where it would be false. An
        // empty element has no end tag, so the loop below would take its parent's content.
        var isEmpty = reader.IsEmptyElement;
        while (reader.MoveToNextAttribute())
            element.Attributes.Add((reader.Name, new(reader.Value, Here())));
        if (isEmpty)
            return element;
        while (reader.Read() && reader.NodeType != XmlNodeType.EndElement)
        {
            if (reader.NodeType == XmlNodeType.Element)
                element.Children.Add(Read(reader, file));
            else if (reader.NodeType is XmlNodeType.Text or XmlNodeType.CDATA)
                element.Text = element.Text is { } before ? before with { Text = before.Text + reader.Value } : new(reader.Value, Here());
        }
        return element;
    }
}
