namespace Engine;

/// <param name="shown">What messages call the file.</param>
internal sealed class ContentFile(string name, string shown, Func<Stream> open)
{
    private ContentElement? root;

    public string Name => name;

    /// <summary>A good file is read once. A broken one is read each time, so that its fault is reported each time.</summary>
    public ContentElement? Read(Problems problems)
    {
        if (root != null)
            return root;
        using var content = open();
        return root = ContentElement.Read(shown, content, problems);
    }
}

/// <summary>Somewhere that has content files.</summary>
/// <param name="Origin">What messages call it.</param>
/// <param name="List">The files by path; asked again when all are read anew.</param>
internal sealed record ContentPlace(string Origin, Func<IEnumerable<KeyValuePair<string, Func<Stream>>>> List);

/// <summary>
/// The files of one kind by name: the path without ending, or the last part of it, in any case. What was added last comes
/// first.
/// </summary>
/// <param name="kind">What messages call such a file.</param>
/// <param name="nameOf">The name for a path without ending, or null for other kinds.</param>
internal sealed class ContentFiles(string kind, Func<string, string?> nameOf)
{
    private const string Ending = ".xml";

    private readonly OrderedDictionary<ContentPlace, ContentFile[]> places = [];
    private Dictionary<string, ContentFile>? byName;
    private ILookup<string, ContentFile>? byLastName;

    public IEnumerable<ContentFile> All => Known.Values;
    public IEnumerable<string> LastNames => Known.Keys.Select(LastPart);

    private Dictionary<string, ContentFile> Known => byName ??= places.Values.SelectMany(files => files)
        .GroupBy(file => file.Name, StringComparer.OrdinalIgnoreCase).ToDictionary(same => same.Key, same => same.Last(), StringComparer.OrdinalIgnoreCase);

    /// <returns>The files of this kind that the place has.</returns>
    public ContentFile[] Add(ContentPlace place)
    {
        ForgetNames();
        return places[place] = [.. Read(place)];
    }

    /// <returns>The files that went with it.</returns>
    public ContentFile[] Remove(ContentPlace place)
    {
        ForgetNames();
        return places.Remove(place, out var files) ? files : [];
    }

    /// <summary>Lists all places again; their files will be read anew.</summary>
    public void Reload()
    {
        foreach (var place in places.Keys.ToArray())
            Add(place);
    }

    public IEnumerable<ContentFile> From(string origin) => places.Where(place => place.Key.Origin == origin).SelectMany(place => place.Value);

    private void ForgetNames()
    {
        byName = null;
        byLastName = null;
    }

    private IEnumerable<ContentFile> Read(ContentPlace place)
    {
        foreach (var (path, open) in place.List())
        {
            var name = path.Replace('\\', '/');
            if (name.EndsWith(Ending, StringComparison.OrdinalIgnoreCase) && nameOf(name[..^Ending.Length]) is { } known)
                yield return new(known, $"{place.Origin}/{name}", open);
        }
    }

    /// <param name="beside">Of several with the same last name, the one in the folder of this file is meant.</param>
    public ContentFile? Find(string name, string? beside = null)
    {
        if (Known.TryGetValue(name, out var exact))
            return exact;
        var found = Meant(name);
        if (found.Length > 1 && beside != null)
            found = [.. found.Where(file => FolderOf(file.Name).Equals(FolderOf(beside), StringComparison.OrdinalIgnoreCase))];
        return found.Length == 1 ? found[0] : null;
    }

    public string WhyNot(string name) => Meant(name) is { Length: > 1 } found
        ? $"'{name}' can be {string.Join(" or ", found.Select(file => file.Name))}: write the path."
        : $"there is no {kind} '{name}'.{Nearest.Hint(name, LastNames)}";

    private ContentFile[] Meant(string name)
    {
        byLastName ??= Known.Values.ToLookup(file => LastPart(file.Name), StringComparer.OrdinalIgnoreCase);
        return [.. byLastName[LastPart(name)].Where(file => file.Name.EndsWith('/' + name, StringComparison.OrdinalIgnoreCase))];
    }

    public static string LastPart(string name) => name[(name.LastIndexOf('/') + 1)..];

    private static string FolderOf(string name) => name[..(name.LastIndexOf('/') + 1)];
}
