using SkiaSharp;

namespace Engine;

/// <summary>One file that holds a picture. The object stands for its content: new content is a new object.</summary>
public sealed class PictureFile(string path, Func<Stream> open)
{
    /// <summary>What messages call the file.</summary>
    public string Path => path;

    public Stream Open() => open();
}

/// <summary>Pictures by name, from a folder, a bundle or a download. Names are compared without upper and lower case and
/// may leave out their ending. Only what was listed can be found, so that no name leads out of the folder.</summary>
/// <param name="title">What messages call the source.</param>
public sealed class PictureSource(string title)
{
    private static readonly string[] Endings = [".svg", ".png", ".jpg", ".jpeg"];

    private readonly Dictionary<string, PictureFile> files = new(StringComparer.OrdinalIgnoreCase);

    public static PictureSource FromFolder(string folder)
    {
        var source = new PictureSource(folder);
        // Links are left out: they could lead out of the folder.
        var all = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
        foreach (string path in Directory.EnumerateFiles(folder, "*", all).Order(StringComparer.Ordinal))
            if (EndingOf(path) != null)
                source.Add(Path.GetRelativePath(folder, path), path, () => File.OpenRead(path));
        return source;
    }

    /// <summary>The size of a picture, from its beginning. Any thread may call.</summary>
    /// <exception cref="InvalidDataException">It is none.</exception>
    public static SKSize Measure(byte[] content) => Try(content, static file => PictureReader.Measure(file, out _));

    /// <summary>The same after decoding all of it. Any thread may call.</summary>
    /// <exception cref="InvalidDataException">It can't be shown.</exception>
    public static SKSize Check(byte[] content) => Try(content, static file =>
    {
        var size = PictureReader.Measure(file, out _);
        PictureReader.Draw(file, size.ToSizeI()).Dispose();
        return size;
    });

    private static SKSize Try(byte[] content, Func<PictureFile, SKSize> read)
    {
        try
        {
            return read(new("a picture", () => new MemoryStream(content, writable: false)));
        }
        catch (Exception e) when (e is not InvalidDataException)
        {
            throw new InvalidDataException(e.Message, e);
        }
    }

    public void Add(string name, byte[] content) => Add(name, name, () => new MemoryStream(content, writable: false));

    /// <param name="path">What messages call the file.</param>
    /// <param name="open">Called on worker threads, several times at once too.</param>
    public void Add(string name, string path, Func<Stream> open)
    {
        string key = Key(name);
        var file = new PictureFile(path, open);
        files[key] = file;
        string bare = Bare(key);
        // Of icon.svg and icon.png, "icon" means the one that stays sharp.
        if (!files.TryGetValue(bare, out var known) || EndingOf(known.Path) != ".svg" || EndingOf(path) == ".svg")
            files[bare] = file;
    }

    /// <summary>The pictures without their endings.</summary>
    public IEnumerable<string> Names => files.Keys.Where(name => EndingOf(name) == null);

    public PictureFile? Find(string name) => files.GetValueOrDefault(Key(name));

    public override string ToString() => title;

    private static string Key(string name) => name.Replace('\\', '/');

    private static string Bare(string name) => EndingOf(name) is { } ending ? name[..^ending.Length] : name;

    private static string? EndingOf(string name) =>
        Endings.FirstOrDefault(ending => name.EndsWith(ending, StringComparison.OrdinalIgnoreCase));
}
