namespace Engine;

public abstract partial class Host
{
    public Templates Templates => Services.Get(static () => new Templates());
}

/// <summary>
/// Screens from files. A template's name is its path without ending, or the last part of that; upper and lower case count
/// as equal. How templates are written stands in content/templates/README.md.
/// </summary>
public sealed class Templates
{
    internal sealed record Source(string Name, string File, Func<Stream> Open);

    private readonly Dictionary<string, Source> screens = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, Source> themes = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<Source, ContentElement?> read = [];
    private readonly Dictionary<(Source, Theme), Template> ready = [];
    private readonly List<string> folders = [];
    private ILookup<string, Source>? byShortName;

    /// <summary>The component classes that templates can name. The game adds its own assembly.</summary>
    public Elements Elements { get; } = new();

    /// <summary>The look of what is opened from now on.</summary>
    public Theme Theme { get; set; } = Theme.None;

    /// <summary>The full names of all templates.</summary>
    public IEnumerable<string> Names => screens.Keys;

    public IEnumerable<string> ThemeNames => themes.Keys;

    internal IEnumerable<string> ElementNames => Elements.Names.Concat(Names.Select(ShortName)).Append("Node");

    /// <summary>Adds the files in the folders "templates" and "themes" of a content folder.</summary>
    public void AddFolder(string content)
    {
        folders.Add(content);
        foreach (var kind in (string[])["templates", "themes"])
        {
            var folder = Path.Combine(content, kind);
            if (!Directory.Exists(folder))
                continue;
            foreach (var file in Directory.EnumerateFiles(folder, "*.xml", SearchOption.AllDirectories))
                Add(Path.GetRelativePath(content, file), () => File.OpenRead(file), file);
        }
    }

    /// <summary>Adds one file, as "templates/popups/question.xml" or "themes/kavrels.xml". It takes the place of one with the same path.</summary>
    /// <param name="shown">What messages call the file.</param>
    public void Add(string path, Func<Stream> open, string? shown = null)
    {
        var (kind, name) = Split(path);
        kind[name] = new(name, shown ?? path, open);
        Forget();
    }

    public void Remove(string path)
    {
        var (kind, name) = Split(path);
        kind.Remove(name);
        Forget();
    }

    /// <summary>Reads the folders again: what is opened from now on shows files as they are now.</summary>
    public void Reload()
    {
        var theme = Theme.Name;
        foreach (var folder in folders.ToArray())
        {
            folders.Remove(folder);
            AddFolder(folder);
        }
        if (theme != "")
            Theme = ReadTheme(theme);
    }

    /// <exception cref="ContentException">The theme has mistakes; the exception lists all of them.</exception>
    public Theme ReadTheme(string name)
    {
        var problems = new Problems();
        var theme = new ThemeReader((known, place) => FindTheme(known, place, problems), problems).Read(name);
        problems.ThrowIfAny();
        return theme;
    }

    /// <param name="colors">A variant of the theme's colours.</param>
    public Template Find(string name, string? colors = null)
    {
        var source = Find(name, null, out var fault) ?? throw new ArgumentException(fault);
        return Ready(source, colors == null ? Theme : Theme.With(colors));
    }

    /// <exception cref="ContentException">The template has mistakes; the exception lists all of them.</exception>
    public Node Open(string name, Node parent) => Find(name).Open(parent);

    /// <summary>Opens the template that has the name of the class.</summary>
    public T Open<T>(Node parent) where T : Component => Find(typeof(T).Name).Open<T>(parent);

    internal static string ShortName(string name) => name[(name.LastIndexOf('/') + 1)..];

    internal Template Ready(Source source, Theme theme)
    {
        if (!ready.TryGetValue((source, theme), out var template))
            ready[(source, theme)] = template = new(source.Name, () => Compile(source, theme));
        return template;
    }

    private Plan Compile(Source source, Theme theme)
    {
        var problems = new Problems();
        var plan = Compile(source, theme, problems);
        problems.ThrowIfAny();
        return plan!;
    }

    internal Plan? Compile(Source source, Theme theme, Problems problems)
    {
        if (Read(source, problems) is not { } root || new Expander(this, theme, problems).Expand(source.Name, root) is not { } part)
            return null;
        part.Name = ShortName(source.Name);
        return new Binder(this, theme, problems).Bind(part);
    }

    internal ContentElement? Read(Source source, Problems problems)
    {
        if (read.TryGetValue(source, out var known))
            return known;
        using var content = source.Open();
        var root = ContentElement.Read(source.File, content, problems);
        // A broken file is read each time, so that its fault is told each time.
        if (root != null)
            read[source] = root;
        return root;
    }

    /// <summary>The template that an element names. In a template's own file its name stands for the component, so a template can give a component its usual look.</summary>
    internal Source? FindFor(string element, FileUse file) =>
        ShortName(file.Template).Equals(element, StringComparison.OrdinalIgnoreCase) ? null : Find(element, file.Template, out _);

    /// <summary>Of several with the same last name, the one beside the file that asks is meant.</summary>
    internal Source? Find(string name, string? beside, out string fault)
    {
        fault = "";
        name = Bare(name);
        if (screens.TryGetValue(name, out var exact))
            return exact;
        byShortName ??= screens.Values.ToLookup(source => ShortName(source.Name), StringComparer.OrdinalIgnoreCase);
        var found = byShortName[ShortName(name)].Where(source => source.Name.EndsWith('/' + name, StringComparison.OrdinalIgnoreCase)).ToArray();
        if (found.Length > 1 && beside != null)
            found = [.. found.Where(source => FolderOf(source.Name).Equals(FolderOf(beside), StringComparison.OrdinalIgnoreCase))];
        if (found.Length == 1)
            return found[0];
        fault = found.Length > 1
            ? $"'{name}' can be {string.Join(" or ", found.Select(source => source.Name))}: write the path."
            : $"there is no template '{name}'.{Nearest.Hint(name, Names.Select(ShortName))}";
        return null;
    }

    private ContentElement? FindTheme(string name, FilePlace place, Problems problems)
    {
        if (themes.TryGetValue(name, out var source))
            return Read(source, problems);
        problems.Add(place, $"there is no theme '{name}'.{Nearest.Hint(name, themes.Keys)}");
        return null;
    }

    private void Forget()
    {
        byShortName = null;
        read.Clear();
        ready.Clear();
    }

    private (Dictionary<string, Source> Kind, string Name) Split(string path)
    {
        var parts = path.Replace('\\', '/').Split('/', 2);
        if (parts.Length == 2 && parts[0].Equals("templates", StringComparison.OrdinalIgnoreCase))
            return (screens, Bare(parts[1]));
        if (parts.Length == 2 && parts[0].Equals("themes", StringComparison.OrdinalIgnoreCase))
            return (themes, Bare(parts[1]));
        throw new ArgumentException($"'{path}' is neither below templates/ nor themes/.");
    }

    private static string Bare(string name) => name.EndsWith(".xml", StringComparison.OrdinalIgnoreCase) ? name[..^4] : name;

    private static string FolderOf(string name) => name[..(name.LastIndexOf('/') + 1)];
}
