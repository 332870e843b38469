namespace Engine;

/// <summary>
/// Screens from files. A template's name is its path without ending, or the last part of it; upper and lower case count as
/// equal. How templates are written stands in content/templates/README.md.
/// </summary>
public sealed partial class Templates
{
    private const string ThemeFolder = "themes/";
    private const string ScreenFolder = "templates/";

    private readonly ContentFiles screens = new("template", path => Below(ThemeFolder, path) != null ? null : Below(ScreenFolder, path) ?? path);
    private readonly ContentFiles themes = new("theme", path => Below(ThemeFolder, path));
    private readonly Dictionary<(ContentFile File, Theme Theme), Template> ready = [];
    private readonly Host host;

    internal Templates(Host host, string? folder = null)
    {
        this.host = host;
        if (folder != null)
            AddFolder(folder);
    }

    /// <summary>The component classes that templates can name. The game adds its own assembly.</summary>
    public Elements Elements { get; } = new();

    /// <summary>The look of what is opened from now on.</summary>
    public Theme Theme
    {
        get;
        set
        {
            field = value;
            host.Pictures.Variant = value == Theme.None ? null : value.Name;
        }
    } = Theme.None;

    /// <summary>The full names of all templates that stand for themselves. Those with a slot or with parameters that must be given are made for others.</summary>
    public IEnumerable<string> Names => NamesOf(screens.All);

    /// <summary>The themes that no other one builds on.</summary>
    public IEnumerable<string> Brands
    {
        get
        {
            var bases = themes.All.Select(file => file.Read(new())?.Attribute("base")?.Text).ToHashSet(StringComparer.OrdinalIgnoreCase);
            return themes.All.Select(file => file.Name).Where(name => !bases.Contains(name)).Order();
        }
    }

    internal IEnumerable<string> ElementNames => Elements.Names.Concat(screens.LastNames).Append("Node");

    /// <summary>Adds the templates and themes of a content folder. Dispose the answer to take them out again.</summary>
    public IDisposable AddFolder(string folder) => Add(new(Path.GetFileName(folder), () => !Directory.Exists(folder) ? [] : ((string[])[ScreenFolder, ThemeFolder])
        .Select(kind => Path.Combine(folder, kind)).Where(Directory.Exists)
        .SelectMany(kind => Directory.EnumerateFiles(kind, "*", SearchOption.AllDirectories))
        .Select(file => KeyValuePair.Create(Path.GetRelativePath(folder, file), () => (Stream)File.OpenRead(file)))));

    /// <summary>Adds files from elsewhere, such as a bundle. XML files below "themes/" are themes, all others templates.</summary>
    /// <param name="origin">Stands before the paths in messages.</param>
    public IDisposable Add(string origin, IEnumerable<KeyValuePair<string, Func<Stream>>> files) => Add(new(origin, () => files));

    private Removal Add(ContentPlace place)
    {
        themes.Add(place);
        Recompile(screens.Add(place));
        return new(this, place);
    }

    private void Remove(ContentPlace place)
    {
        var goneThemes = themes.Remove(place).Select(file => file.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var gone = screens.Remove(place);
        // These leave the table first and so keep their plans: whoever holds one can go on opening it.
        foreach (var key in ready.Keys.Where(key => gone.Contains(key.File) || goneThemes.Contains(key.Theme.Name)).ToArray())
            ready.Remove(key);
        Recompile(gone);
    }

    /// <summary>Reads all files again: what is opened from now on looks as they are now.</summary>
    public void Reload()
    {
        screens.Reload();
        themes.Reload();
        ready.Clear();
        if (Theme.Name != "")
            Theme = ReadTheme(Theme.Name);
    }

    /// <exception cref="ContentException">The theme has mistakes; the exception lists all of them.</exception>
    public Theme ReadTheme(string name)
    {
        var problems = new Problems();
        var theme = ReadTheme(name, problems);
        problems.ThrowIfAny();
        return theme;
    }

    /// <summary>True if <see cref="Find(string, string?)"/> would find a template by this name.</summary>
    public bool Has(string name) => screens.Find(name) != null;

    /// <param name="colors">A variant of the theme's colours.</param>
    public Template Find(string name, string? colors = null) => Find(name, colors == null ? Theme : Theme.With(colors));

    /// <summary>The template in the look of another theme.</summary>
    public Template Find(string name, Theme theme) => Ready(screens.Find(name) ?? throw new ArgumentException(screens.WhyNot(name)), theme);

    /// <exception cref="ContentException">The template has mistakes; the exception lists all of them.</exception>
    public Node Open(string name, Node parent) => Find(name).Open(parent);

    /// <summary>Opens the template that has the name of the class.</summary>
    public T Open<T>(Node parent) where T : Component => Find(typeof(T).Name).Open<T>(parent);

    /// <summary>Like <see cref="Names"/>, for the files that were added under one origin.</summary>
    internal IEnumerable<string> NamesFrom(string origin) => NamesOf(screens.From(origin));

    private static IEnumerable<string> NamesOf(IEnumerable<ContentFile> files) =>
        files.Where(file => file.Read(new()) is not { } root || !IsForOthers(root)).Select(file => file.Name).Order();

    private static string? Below(string folder, string path) => path.StartsWith(folder, StringComparison.OrdinalIgnoreCase) ? path[folder.Length..] : null;

    private sealed class Removal(Templates templates, ContentPlace place) : IDisposable
    {
        public void Dispose() => templates.Remove(place);
    }
}
