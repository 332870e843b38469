using System.Text.RegularExpressions;
using System.Xml;

namespace Engine;

/// <summary>
/// Reads an SVG file before the library does, which follows references without end and fetches whatever a style sheet names.
/// Only known elements pass, references must stay inside the file, and what they unfold to is limited.
/// </summary>
internal sealed partial class SvgCheck
{
    private const int MostDepth = 64;
    private const int MostWork = 100_000;
    private const int CharactersPerWork = 200;

    // Each layer takes as much memory as the whole picture.
    private const int MostLayers = 8;

    // Style sheets and images bring in other files. Patterns and markers are drawn more often than the file shows.
    private static readonly HashSet<string> Allowed =
    [
        "svg", "g", "defs", "symbol", "use", "title", "desc",
        "path", "rect", "circle", "ellipse", "line", "polyline", "polygon", "text", "tspan",
        "linearGradient", "radialGradient", "stop", "clipPath", "mask",
        "filter", "feGaussianBlur", "feDropShadow", "feOffset", "feFlood", "feColorMatrix", "feComposite", "feBlend", "feMerge", "feMergeNode",
    ];

    private readonly Dictionary<string, List<Element>> byId = new(StringComparer.OrdinalIgnoreCase);
    private long work;

    private sealed class Element
    {
        public List<Element> Children { get; } = [];
        public List<string> References { get; } = [];
        public long Characters { get; set; }
        public bool IsLayer { get; set; }
    }

    /// <exception cref="InvalidDataException">The file must not be drawn.</exception>
    public static void Run(XmlReader reader)
    {
        var check = new SvgCheck();
        check.Unfold(check.Read(reader), depth: 0, layers: 0);
    }

    private Element Read(XmlReader reader)
    {
        var file = new Element();
        List<Element> above = [file];
        while (reader.Read())
        {
            if (reader.NodeType == XmlNodeType.ProcessingInstruction)
                throw new InvalidDataException($"it has the instruction <?{reader.Name}?>, which pictures may not have");
            if (reader.NodeType is XmlNodeType.Text or XmlNodeType.CDATA)
                above[reader.Depth].Characters += reader.Value.Length;
            if (reader.NodeType != XmlNodeType.Element)
                continue;
            if (reader.Depth >= MostDepth)
                throw TooDeep();
            above.RemoveRange(reader.Depth + 1, above.Count - reader.Depth - 1);
            var element = ReadElement(reader);
            above[^1].Children.Add(element);
            above.Add(element);
        }
        return file;
    }

    private Element ReadElement(XmlReader reader)
    {
        if (!Allowed.Contains(reader.LocalName))
            throw new InvalidDataException($"it has a <{reader.LocalName}>, which pictures may not have");
        var element = new Element();
        while (reader.MoveToNextAttribute())
            TakeAttribute(element, reader.LocalName.ToLowerInvariant(), reader.Value);
        return element;
    }

    private void TakeAttribute(Element element, string name, string value)
    {
        element.Characters += value.Length;
        element.IsLayer |= name is "opacity" or "mask" or "filter";
        // The library reads escapes, comments and odd ids in its own way, and could see a reference where this check sees none.
        if (value.Contains('\\') || value.Contains("/*") || (name == "id" && !PlainId().IsMatch(value)))
            throw new InvalidDataException($"it has {name}=\"{value}\": write it without escapes, comments and special characters");
        if (name == "id")
        {
            byId.TryAdd(value, []);
            byId[value].Add(element);
        }
        else if (name == "style")
            TakeStyle(element, value);
        else if (name != "href" && Url().Matches(value) is { Count: > 0 } urls)
            element.References.AddRange(urls.Select(url => url.Groups[1].Value.Trim(' ', '\'', '"')));
        else if (name == "href" || (name is "clip-path" or "mask" or "filter" && value != "none"))
            element.References.Add(value);
    }

    private void TakeStyle(Element element, string style)
    {
        foreach (var declaration in style.Split(';'))
        {
            if (declaration.Split(':', 2, StringSplitOptions.TrimEntries) is not [var name, var value])
                continue;
            if (name.Equals("style", StringComparison.OrdinalIgnoreCase))
                throw new InvalidDataException("it has a style inside a style");
            TakeAttribute(element, name.ToLowerInvariant(), value);
        }
    }

    /// <summary>Visits everything as often as it would be drawn. A cycle ends at the limit of depth.</summary>
    private void Unfold(Element element, int depth, int layers)
    {
        work += 1 + element.Characters / CharactersPerWork;
        if (work > MostWork)
            throw new InvalidDataException($"with all that it refers to it has more than {MostWork} elements");
        if (depth > MostDepth)
            throw TooDeep();
        if (element.IsLayer && ++layers > MostLayers)
            throw new InvalidDataException($"it nests more than {MostLayers} elements with an opacity, a mask or a filter");
        foreach (var next in element.Children.Concat(element.References.SelectMany(Resolve)))
            Unfold(next, depth + 1, layers);
    }

    private List<Element> Resolve(string reference) => reference.StartsWith('#') && byId.TryGetValue(reference[1..], out var found)
        ? found
        : throw new InvalidDataException($"it refers to '{reference}', which is no element of the file");

    private static InvalidDataException TooDeep() => new($"its elements nest or refer to each other more than {MostDepth} deep, or in a circle");

    [GeneratedRegex(@"url\s*\(([^)]*)", RegexOptions.IgnoreCase)]
    private static partial Regex Url();

    [GeneratedRegex(@"\A[A-Za-z_][A-Za-z0-9_.-]*\z")]
    private static partial Regex PlainId();
}
