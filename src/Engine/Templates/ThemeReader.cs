namespace Engine;

/// <summary>
/// Reads a theme file. What it says goes before what its base says:
/// <c>&lt;Theme base="common"&gt; &lt;Colors panel="#12442F"/&gt; &lt;Text name="note" style="running" size="26"/&gt; &lt;/Theme&gt;</c>
/// </summary>
internal sealed class ThemeReader(Func<string, FilePlace, ContentElement?> open, Problems problems)
{
    private readonly Dictionary<string, string> colors = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<(string, string), ContentElement> styles = [];
    private readonly Dictionary<string, Dictionary<string, string>> variants = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<(string Name, Written Value)> written = [];

    public Theme Read(string name)
    {
        if (open(name, new($"themes/{name}.xml", 1, 1)) is { } file)
            Take(file, [name]);
        var theme = new Theme(name, colors, styles, variants);
        foreach (var (color, value) in written)
        {
            if (!theme.TryColor(value.Text, out _))
                problems.Add(value.Place, $"the colour {color} can't be '{value.Text}': write #RRGGBB, or the name of another colour.{Nearest.Hint(value.Text, colors.Keys)}");
        }
        return theme;
    }

    private void Take(ContentElement file, List<string> above)
    {
        if (file.Attribute("base") is { } below)
        {
            if (above.Contains(below.Text, StringComparer.OrdinalIgnoreCase))
                problems.Add(below.Place, $"the theme is its own base: {string.Join(" > ", above)} > {below.Text}.");
            else if (above.Count >= ExpansionLimit.MostDepth)
                problems.Add(below.Place, $"the theme has more than {ExpansionLimit.MostDepth} bases below it.");
            else if (open(below.Text, below.Place) is { } other)
                Take(other, [.. above, below.Text]);
        }
        foreach (var element in file.Children)
        {
            if (element.Name.Equals("Colors", StringComparison.OrdinalIgnoreCase))
                TakeColors(element);
            else
                styles[Theme.Key(element.Name, element.Attribute("name")?.Text ?? "")] = element;
        }
    }

    /// <summary>Without a name they are the theme's own; with names, they are its variants.</summary>
    private void TakeColors(ContentElement element)
    {
        foreach (var variant in ValueReader.Split(element.Attribute("name")?.Text ?? ""))
            TakeColors(element, variants.TryGetValue(variant, out var known) ? known : variants[variant] = new(StringComparer.OrdinalIgnoreCase));
        if (element.Attribute("name") == null)
            TakeColors(element, colors);
    }

    private void TakeColors(ContentElement element, Dictionary<string, string> into)
    {
        foreach (var (name, value) in element.Attributes)
        {
            if (name == "name")
                continue;
            into[name] = value.Text;
            written.Add((name, value));
        }
    }
}
