namespace Engine;

public abstract partial class Host
{
    /// <summary>The screens by name: those that lie beside the program, and what is added.</summary>
    public Templates Templates => Services.Get(() => new Templates(this, Path.Combine(AppContext.BaseDirectory, "content")));
}

/// <summary>
/// Screens from files. A template's name is its path without ending, or the last part of it; upper and lower case count as
/// equal. How templates are written stands in content/templates/README.md.
/// </summary>
public sealed class Templates
{
    private readonly ContentFiles screens = new("template");
    private readonly ContentFiles themes = new("theme");
    private readonly Dictionary<ContentFile, ContentElement> read = [];
    private readonly Dictionary<(ContentFile, Theme), Template> ready = [];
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
    public IEnumerable<string> Names => screens.All.Where(file => Read(file, new()) is not { } root || !IsForOthers(root)).Select(file => file.Name).Order();

    /// <summary>The themes that no other one builds on.</summary>
    public IEnumerable<string> Brands
    {
        get
        {
            var bases = themes.All.Select(file => Read(file, new())?.Attribute("base")?.Text).ToHashSet(StringComparer.OrdinalIgnoreCase);
            return themes.All.Select(file => file.Name).Where(name => !bases.Contains(name)).Order();
        }
    }

    internal IEnumerable<string> ElementNames => Elements.Names.Concat(screens.LastNames).Append("Node");

    /// <summary>Adds the templates and themes of a content folder. Dispose the answer to take them out again.</summary>
    public IDisposable AddFolder(string folder) => Add(Path.GetFileName(folder), () => !Directory.Exists(folder) ? [] : ((string[])["templates", "themes"])
        .Select(kind => Path.Combine(folder, kind)).Where(Directory.Exists)
        .SelectMany(kind => Directory.EnumerateFiles(kind, "*.xml", SearchOption.AllDirectories))
        .Select(file => KeyValuePair.Create(Path.GetRelativePath(folder, file), () => (Stream)File.OpenRead(file))));

    /// <summary>Adds files from elsewhere, such as a bundle. XML files below "themes/" are themes, all others templates.</summary>
    /// <param name="origin">Stands before the paths in messages.</param>
    public IDisposable Add(string origin, IEnumerable<KeyValuePair<string, Func<Stream>>> files) => Add(origin, () => files);

    private Removal Add(string origin, Func<IEnumerable<KeyValuePair<string, Func<Stream>>>> files)
    {
        IEnumerable<ContentFile> Of(bool isTheme)
        {
            foreach (var (path, open) in files())
            {
                var name = path.Replace('\\', '/');
                if (!name.EndsWith(".xml", StringComparison.OrdinalIgnoreCase) || name.StartsWith("themes/", StringComparison.OrdinalIgnoreCase) != isTheme)
                    continue;
                var start = isTheme ? "themes/" : name.StartsWith("templates/", StringComparison.OrdinalIgnoreCase) ? "templates/" : "";
                yield return new(name[start.Length..^4], $"{origin}/{name}", open);
            }
        }
        var removal = new Removal(this, () => Of(false), () => Of(true));
        screens.Add(removal.Screens);
        themes.Add(removal.Themes);
        Forget();
        return removal;
    }

    /// <summary>Reads all files again: what is opened from now on looks as they are now.</summary>
    public void Reload()
    {
        screens.Forget();
        themes.Forget();
        Forget();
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

    /// <param name="colors">A variant of the theme's colours.</param>
    public Template Find(string name, string? colors = null) => Find(name, colors == null ? Theme : Theme.With(colors));

    /// <summary>The template in the look of another theme.</summary>
    public Template Find(string name, Theme theme) => Ready(screens.Find(name) ?? throw new ArgumentException(screens.WhyNot(name)), theme);

    /// <exception cref="ContentException">The template has mistakes; the exception lists all of them.</exception>
    public Node Open(string name, Node parent) => Find(name).Open(parent);

    /// <summary>Opens the template that has the name of the class.</summary>
    public T Open<T>(Node parent) where T : Component => Find(typeof(T).Name).Open<T>(parent);

    internal Theme ReadTheme(string name, Problems problems) =>
        new ThemeReader((known, place) => FindTheme(known, place, problems), problems).Read(name);

    private Template Ready(ContentFile file, Theme theme)
    {
        if (!ready.TryGetValue((file, theme), out var template))
            ready[(file, theme)] = template = new(file.Name, () => Compile(file, theme));
        return template;
    }

    private Plan Compile(ContentFile file, Theme theme)
    {
        var problems = new Problems();
        var plan = Compile(file, theme, problems);
        problems.ThrowIfAny();
        return plan!;
    }

    private Plan? Compile(ContentFile file, Theme theme, Problems problems) =>
        Read(file, problems) is { } root ? Compile(root, file.Name, theme, problems) : null;

    private Plan? Compile(ContentElement root, string name, Theme theme, Problems problems)
    {
        if (new Expander(this, theme, problems).Expand(name, root) is not { } part)
            return null;
        part.Name = ContentFiles.LastPart(name);
        return new Binder(host, theme, problems).Bind(part);
    }

    /// <summary>What opening a template would tell, without opening it.</summary>
    internal Plan? Compile(string name, Problems problems) => Compile(screens.Find(name)!, Theme, problems);

    /// <summary>Tells what is wrong with a style of the present theme. Styles of templates are checked where they are used.</summary>
    internal void Check(ContentElement style, Problems problems)
    {
        if (screens.Find(style.Name) != null)
            return;
        var user = new ContentElement(style.Name, style.Place);
        if (style.Attribute("name") is { } name)
            user.Attributes.Add(("style", name));
        var screen = new ContentElement("Node", style.Place);
        screen.Children.Add(user);
        Compile(screen, "", Theme, problems);
    }

    private static bool IsForOthers(ContentElement element) => element.Name == "Slot"
        || (element.Name == "Param" && element.Attribute("value") == null) || element.Children.Exists(IsForOthers);

    internal ContentElement? Read(ContentFile file, Problems problems)
    {
        if (read.TryGetValue(file, out var known))
            return known;
        using var content = file.Open();
        var root = ContentElement.Read(file.Shown, content, problems);
        // A broken file is read each time, so that its fault is told each time.
        if (root != null)
            read[file] = root;
        return root;
    }

    /// <summary>A template that a member holds, or null after telling why not.</summary>
    internal Template? Find(Written name, Theme theme, Problems problems)
    {
        if (screens.Find(name.Text) is { } file)
            return Ready(file, theme);
        problems.Add(name.Place, screens.WhyNot(name.Text));
        return null;
    }

    /// <summary>The template that an element names. In a template's own file its name stands for the component, so a template can give a component its usual look.</summary>
    internal ContentFile? FindFor(string element, FileUse file) => IsOwn(element, file) ? null : screens.Find(element, file.Template);

    /// <summary>Styles of that name are for the template, and were taken in where it is used.</summary>
    internal bool IsOwn(string element, FileUse file) => ContentFiles.LastPart(file.Template).Equals(element, StringComparison.OrdinalIgnoreCase);

    private ContentElement? FindTheme(string name, FilePlace place, Problems problems)
    {
        if (themes.Find(name) is { } file)
            return Read(file, problems);
        problems.Add(place, themes.WhyNot(name));
        return null;
    }

    private void Forget()
    {
        read.Clear();
        ready.Clear();
    }

    private sealed class Removal(Templates templates, Func<IEnumerable<ContentFile>> screens, Func<IEnumerable<ContentFile>> themes) : IDisposable
    {
        public Func<IEnumerable<ContentFile>> Screens => screens;
        public Func<IEnumerable<ContentFile>> Themes => themes;

        public void Dispose()
        {
            templates.screens.Remove(screens);
            templates.themes.Remove(themes);
            templates.Forget();
        }
    }
}
