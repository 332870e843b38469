using System.Text;

namespace Engine;

/// <summary>One holder's share of a loaded bundle. The bundle leaves the memory with its last holder.</summary>
public sealed class Bundle : IDisposable
{
    private readonly SharedBundle shared;
    private bool released;

    internal Bundle(SharedBundle shared) => this.shared = shared;

    public string Name => shared.Name;

    public string Version => shared.Version;

    /// <summary>Paths with "/", in the order of the archive.</summary>
    public IReadOnlyList<string> Files => Archive.Files;

    private BundleArchive Archive
    {
        get
        {
            ObjectDisposedException.ThrowIf(released, this);
            return shared.Archive;
        }
    }

    /// <summary>
    /// The path of a file, in any case, or of the first file with this name, folder and extension left out. Absent if there
    /// is none. The other operations take both kinds of name too.
    /// </summary>
    public string? Find(string file) => Archive.Find(file);

    /// <summary>The name by which the host knows a picture, sound or template of the bundle. Absent if there is no such file.</summary>
    public string? NameOf(string file) => Find(file) is { } path ? BundleContent.NameOf(path) : null;

    public byte[] Read(string file) => Archive.Read(Existing(file));

    public string ReadText(string file) => new StreamReader(new MemoryStream(Read(file)), Encoding.UTF8).ReadToEnd();

    /// <summary>What <paramref name="make"/> makes of the file, made once for all holders. Any thread may ask.</summary>
    public T Get<T>(string file, Func<byte[], T> make) where T : class
    {
        var archive = Archive;
        return (T)shared.Objects.GetOrAdd((Existing(file), typeof(T)), key => new(() => make(archive.Read(key.File)))).Value;
    }

    /// <summary>A share for one more holder.</summary>
    public Bundle Share()
    {
        ObjectDisposedException.ThrowIf(released, this);
        return shared.Share();
    }

    /// <summary>Gives up this holder's share. Main thread only; a second call does nothing.</summary>
    /// <param name="withObjects">
    /// If this was the last holder, also dispose what <see cref="Get"/> handed out. Otherwise that lives on with whoever uses it.
    /// </param>
    public void Release(bool withObjects = false)
    {
        if (released)
            return;
        released = true;
        shared.Release(withObjects);
    }

    public void Dispose() => Release();

    private string Existing(string file) =>
        Find(file) ?? throw new FileNotFoundException($"There is no file '{file}' in {this}. It holds {string.Join(", ", Files.Take(20))}.");

    public override string ToString() => $"bundle {Name}, version '{Version}'";
}
