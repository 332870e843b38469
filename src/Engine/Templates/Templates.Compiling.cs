namespace Engine;

/// <summary>The way from files to plans. Each file is read once, each template compiled once for each theme.</summary>
public sealed partial class Templates
{
    /// <summary>Collects the names that the template being compiled asks for.</summary>
    private HashSet<string>? asked;

    /// <summary>Notes that the plan being compiled depends on what this name means, or on its meaning nothing.</summary>
    internal void DependOn(string name) => asked?.Add(ContentFiles.LastPart(name));

    /// <summary>Files of these names came or went: the templates that depend on one are compiled again when they are next opened.</summary>
    internal void Recompile(IEnumerable<string> names)
    {
        var changed = names.Select(ContentFiles.LastPart).ToArray();
        foreach (var template in ready.Values)
            template.ForgetPlanIfItUses(changed);
    }

    private void Recompile(ContentFile[] files) => Recompile(files.Select(file => file.Name));

    internal Theme ReadTheme(string name, Problems problems) =>
        new ThemeReader((known, place) => FindTheme(known, place, problems), problems).Read(name);

    private Template Ready(ContentFile file, Theme theme)
    {
        if (!ready.TryGetValue((file, theme), out var template))
            ready[(file, theme)] = template = new(file.Name, names => Compile(file, theme, names));
        return template;
    }

    private Plan Compile(ContentFile file, Theme theme, HashSet<string> names)
    {
        asked = names;
        try
        {
            var problems = new Problems();
            var plan = Compile(file, theme, problems);
            problems.ThrowIfAny();
            return plan!;
        }
        finally
        {
            asked = null;
        }
    }

    private Plan? Compile(ContentFile file, Theme theme, Problems problems) =>
        file.Read(problems) is { } root ? Compile(root, file.Name, theme, problems) : null;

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

    /// <summary>A template that a member holds, or null after telling why not.</summary>
    internal Template? Find(Written name, Theme theme, Problems problems)
    {
        if (FindScreen(name.Text) is { } file)
            return Ready(file, theme);
        problems.Add(name.Place, screens.WhyNot(name.Text));
        return null;
    }

    /// <summary>The template that an element names. In a template's own file its name stands for the component, so a template can give a component its usual look.</summary>
    internal ContentFile? FindFor(string element, FileUse file) => IsOwn(element, file) ? null : FindScreen(element, file.Template);

    /// <summary>Styles of that name are for the template, and were taken in where it is used.</summary>
    internal bool IsOwn(string element, FileUse file) => ContentFiles.LastPart(file.Template).Equals(element, StringComparison.OrdinalIgnoreCase);

    private ContentFile? FindScreen(string name, string? beside = null)
    {
        DependOn(name);
        return screens.Find(name, beside);
    }

    private ContentElement? FindTheme(string name, FilePlace place, Problems problems)
    {
        if (themes.Find(name) is { } file)
            return file.Read(problems);
        problems.Add(place, themes.WhyNot(name));
        return null;
    }
}
