namespace Engine;

/// <summary>
/// A loaded bundle is a piece of the content folder that came later: what lies in its folders art, sound, templates and
/// themes is found by name, before the program's own, until this is disposed. Whoever shows or plays it by then may go on.
/// </summary>
internal sealed class BundleContent : IDisposable
{
    private readonly BundleArchive archive;
    private readonly List<Action> removals = [];

    public BundleContent(Host host, string bundle, BundleArchive archive)
    {
        this.archive = archive;
        if (In("art") is { Count: > 0 } art)
        {
            var pictures = new PictureSource(bundle);
            art.ForEach(path => pictures.Add(NameOf(path), $"{bundle}/{path}", () => Open(path)));
            host.Pictures.Add(pictures);
            host.Templates.Recompile(pictures.Names);
            removals.Add(() => host.Pictures.Remove(pictures));
            removals.Add(() => host.Templates.Recompile(pictures.Names));
        }
        if (In("sound") is { Count: > 0 } sounds)
            removals.Add(host.SoundStore.Add(sounds.Select(NameOf), name => Open("sound/" + name)).Dispose);
        if (In("templates", "themes") is { Count: > 0 } templates)
            removals.Add(host.Templates.Add(bundle, templates.Select(path => KeyValuePair.Create(path, () => Open(path)))).Dispose);
    }

    /// <summary>The name of a file of the content folder: its path without the first folder.</summary>
    public static string NameOf(string path) => path[(path.IndexOf('/') + 1)..];

    public void Dispose() => removals.ForEach(remove => remove());

    private List<string> In(params string[] folders) =>
        archive.Files.FindAll(path => folders.Any(folder => path.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase)));

    private Stream Open(string path) => new MemoryStream(archive.Read(path), writable: false);
}
