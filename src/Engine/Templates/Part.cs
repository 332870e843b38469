namespace Engine;

/// <summary>An element with everything that templates, parameters and styles say about it.</summary>
internal sealed class Part(string name, Type? component, FilePlace place)
{
    /// <summary>The element's name as it is written where it is used.</summary>
    public string Name { get; set; } = name;

    /// <summary>Null for a plain node.</summary>
    public Type? Component { get; } = component;
    public FilePlace Place { get; set; } = place;

    /// <summary>The file that its component and its first children are written in. For a template's root that is not where it is used.</summary>
    public string OwnFile { get; } = place.File;
    public required OrderedDictionary<string, Written> Attributes { get; init; }
    public List<Part> Children { get; } = [];

    /// <summary>Data of the components, in elements with small letters.</summary>
    public List<Part> Data { get; } = [];
    public Written? Text { get; init; }

    /// <summary>What the templates behind this element take, besides the attributes of their root.</summary>
    public List<string> Parameters { get; } = [];

    public string NodeName => Attributes.TryGetValue("name", out var name) ? name.Text : Name;
}

/// <summary>What an element changes inside the template that it uses.</summary>
internal sealed class PartChange(Written path, OrderedDictionary<string, Written> attributes, List<Part> children)
{
    private readonly string[] names = path.Text.Split('/', StringSplitOptions.RemoveEmptyEntries);

    public Written Path => path;
    public OrderedDictionary<string, Written> Attributes => attributes;
    public List<Part> Children => children;
    public int Found { get; set; }

    /// <summary>"Yes" and "Buttons/Yes" both lead to the same part.</summary>
    public bool LeadsTo(List<string> nodes)
    {
        if (names.Length > nodes.Count)
            return false;
        for (var i = 1; i <= names.Length; i++)
        {
            if (!names[^i].Equals(nodes[^i], StringComparison.OrdinalIgnoreCase))
                return false;
        }
        return true;
    }
}

/// <summary>One use of a template file, with what the place of use hands in.</summary>
internal sealed class FileUse(string template, FileUse? within)
{
    public string Template => template;

    /// <summary>The use from whose file this one was called.</summary>
    public FileUse? Within => within;
    public Dictionary<string, Written> Arguments { get; } = new(StringComparer.OrdinalIgnoreCase);
    public List<PartChange> Changes { get; init; } = [];

    /// <summary>What goes where the template has its slot.</summary>
    public List<Part> Content { get; init; } = [];
    public bool HasSlot { get; set; }

    /// <summary>Where the using element stands in its own file.</summary>
    public List<string> Path { get; init; } = [];

    /// <summary>The names from the file's root down to the element that is being read.</summary>
    public List<string> Here { get; } = [];

    /// <summary>The changes that the users of this file ask for at the present element; the outermost user has the last word.</summary>
    public IEnumerable<PartChange> ChangesHere()
    {
        var path = Here;
        for (var use = this; use != null && path.Count > 0; use = use.Within)
        {
            foreach (var change in use.Changes)
            {
                if (change.LeadsTo(path))
                    yield return change;
            }
            path = [.. use.Path, .. path];
        }
    }
}
