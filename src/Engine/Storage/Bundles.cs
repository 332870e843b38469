namespace Engine;

/// <summary>
/// Archives with templates, pictures, sounds and texts, by name and version. They come from the program's own folder
/// (the file or folder NAME@VERSION), else from the device's cache, else from the content host. Their files lie as in the content
/// folder, and while somebody holds a bundle, the host finds them by name like its own. Main thread only.
/// </summary>
public sealed class Bundles
{
    private delegate Task<WebAnswer<BundleArchive>> Finder(Request<WebAnswer<BundleArchive>> source);

    private readonly Dictionary<(string Name, string Version), SharedBundle> shared = [];
    private readonly Host host;
    private readonly BundleStore store;

    public Bundles(Host host, string ownFolder)
    {
        this.host = host;
        store = new(ownFolder, host.DataFolder, host.Web, host.Log);
    }

    /// <summary>The content host's base address. A bundle's name is its path below it.</summary>
    public string? ContentHost { get; set; }

    /// <summary>How many bundles are held or being loaded.</summary>
    internal int Count => shared.Count;

    /// <summary>Whoever gets the bundle holds it until they release it.</summary>
    /// <param name="owner">Cancels the request, not the download if others wait for it too.</param>
    /// <param name="from">The base address, if it isn't <see cref="ContentHost"/>.</param>
    public Request<WebAnswer<Bundle>> Load(string name, string version, CancellationToken owner = default, string? from = null) =>
        Join(name, version, source => store.Find(name, version, from ?? ContentHost, source.Report, source.Cancelled), owner);

    /// <summary>Like <see cref="Load"/>, but always from the content host, and no copy stays on the device.</summary>
    /// <param name="query">Added to the address, so that no cache on the way answers. It also serves as the bundle's version.</param>
    public Request<WebAnswer<Bundle>> LoadFresh(string name, string query, CancellationToken owner, string from) =>
        Join(name, query, source => store.Fetch(name + query, from, source.Report, source.Cancelled), owner);

    private Request<WebAnswer<Bundle>> Join(string name, string version, Finder find, CancellationToken owner)
    {
        if (!shared.TryGetValue((name, version), out var bundle))
            shared.Add((name, version), bundle = Start(name, version, find));
        var request = new Request<WebAnswer<Bundle>>(host.MainThread.Post, new(WebAnswer.Cancelled, null), owner);
        bundle.Add(request);
        request.Cancelled.Register(() => host.MainThread.Post(bundle.Settle));
        host.MainThread.Post(bundle.Settle);
        return request;
    }

    /// <summary>True if the bundle can be loaded without the content host.</summary>
    public bool IsHere(string name, string version) => store.Has(name, version);

    /// <summary>Deletes all versions of a bundle from the device's cache; who holds it keeps it.</summary>
    public void Forget(string name) => store.Forget(name);

    private SharedBundle Start(string name, string version, Finder find)
    {
        var source = new Request<WebAnswer<BundleArchive>>(host.MainThread.Post, new(WebAnswer.Cancelled, null));
        var bundle = new SharedBundle(name, version, source, archive => new BundleContent(host, name, archive), Drop);
        source.Run(host.Work, find.Invoke);
        return bundle;
    }

    private void Drop(SharedBundle bundle)
    {
        var key = (bundle.Name, bundle.Version);
        if (shared.GetValueOrDefault(key) == bundle)
            shared.Remove(key);
    }
}
