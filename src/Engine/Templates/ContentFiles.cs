namespace Engine;

internal sealed record ContentFile(string Name, string Shown, Func<Stream> Open);

/// <summary>
/// The files of one kind by name: the path without ending, or the last part of it, in any case. What was added last comes
/// first.
/// </summary>
internal sealed class ContentFiles(string kind)
{
    private readonly List<Func<IEnumerable<ContentFile>>> places = [];
    private Dictionary<string, ContentFile>? byName;
    private ILookup<string, ContentFile>? byLastName;

    public IEnumerable<ContentFile> All => Known.Values;
    public IEnumerable<string> LastNames => Known.Keys.Select(LastPart);

    private Dictionary<string, ContentFile> Known
    {
        get
        {
            if (byName != null)
                return byName;
            byName = new(StringComparer.OrdinalIgnoreCase);
            foreach (var file in places.SelectMany(place => place()))
                byName[file.Name] = file;
            return byName;
        }
    }

    /// <param name="files">Asked again after <see cref="Forget"/>.</param>
    public void Add(Func<IEnumerable<ContentFile>> files)
    {
        places.Add(files);
        Forget();
    }

    public void Remove(Func<IEnumerable<ContentFile>> files)
    {
        places.Remove(files);
        Forget();
    }

    public void Forget()
    {
        byName = null;
        byLastName = null;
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
