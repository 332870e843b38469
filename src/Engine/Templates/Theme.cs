using SkiaSharp;

namespace Engine;

/// <summary>
/// Colours and styles of a brand. A theme never changes; variants exchange colours only, like the felts of the tables.
/// </summary>
public sealed class Theme
{
    private readonly Dictionary<string, string> colors;
    private readonly Dictionary<(string Element, string Name), ContentElement> styles;
    private readonly Dictionary<string, Dictionary<string, string>> variants;
    private readonly Dictionary<string, Theme> made = new(StringComparer.OrdinalIgnoreCase);

    internal Theme(
        string name, Dictionary<string, string> colors,
        Dictionary<(string Element, string Name), ContentElement> styles, Dictionary<string, Dictionary<string, string>> variants) =>
        (Name, ArtNames, this.colors, this.styles, this.variants) = (name, [name], colors, styles, variants);

    /// <summary>A theme without colours and styles.</summary>
    public static Theme None { get; } = new("", new(StringComparer.OrdinalIgnoreCase), [], new(StringComparer.OrdinalIgnoreCase));

    /// <summary>The brand; its art has this name at the end.</summary>
    public string Name { get; }

    /// <summary>What a picture's own version for this theme can have at the end of its name, the closest first.</summary>
    internal string[] ArtNames { get; private init; }

    public IEnumerable<string> ColorNames => colors.Keys;
    public IEnumerable<string> VariantNames => variants.Keys;

    public SKColorF Color(string name) => TryColor(name, out var color)
        ? color
        : throw new ArgumentException($"The theme '{Name}' has no colour '{name}'.{Nearest.Hint(name, colors.Keys)}");

    /// <summary>Reads "panel", "#12442F" or, with an opacity, "panel/0.8".</summary>
    public bool TryColor(string text, out SKColorF color)
    {
        var slash = text.IndexOf('/');
        var opacity = 1f;
        if (slash >= 0 && !ValueReader.TryNumber(text[(slash + 1)..], out opacity))
        {
            color = default;
            return false;
        }
        var name = slash < 0 ? text : text[..slash];
        // One name may stand for another, but not for itself.
        for (var i = 0; i < 8 && colors.TryGetValue(name, out var meant); i++)
            name = meant;
        var isKnown = Colors.TryParse(name, out color);
        color = color.WithAlpha(color.Alpha * opacity);
        return isKnown;
    }

    /// <summary>The same theme with the colours of a variant.</summary>
    public Theme With(string variant)
    {
        lock (made)
        {
            if (made.TryGetValue(variant, out var known))
                return known;
            if (!variants.TryGetValue(variant, out var own))
                throw new ArgumentException($"The theme '{Name}' has no colours '{variant}'.{Nearest.Hint(variant, variants.Keys)}");
            var mixed = new Dictionary<string, string>(colors, colors.Comparer);
            foreach (var (name, value) in own)
                mixed[name] = value;
            // Art of the same colours is drawn once, for the first variant that has them.
            var first = variants.First(known => known.Value.Count == own.Count && !known.Value.Except(own).Any()).Key;
            return made[variant] = new(Name, mixed, styles, variants) { ArtNames = [variant, first, Name] };
        }
    }

    /// <summary>What a style says about an element; the name "" stands for what holds for all of its kind.</summary>
    internal ContentElement? Style(string element, string name) => styles.GetValueOrDefault(Key(element, name));

    internal IEnumerable<ContentElement> Styles => styles.Values;

    internal IEnumerable<string> StylesOf(string element) =>
        styles.Keys.Where(key => key.Name != "" && key.Element == element.ToLowerInvariant()).Select(key => key.Name);

    internal static (string Element, string Name) Key(string element, string name) => (element.ToLowerInvariant(), name.ToLowerInvariant());
}
