namespace Engine;

/// <summary>
/// Finds sounds by name: their path within a folder or bundle, with or without its ending, in any case. What was added
/// last comes first. For the main thread; decoding happens on workers.
/// </summary>
public sealed class SoundStore(Log log, long cacheBytes = 64 << 20)
{
    private static readonly string[] Endings = [".ogg", ".wav"];

    private readonly SoundCache cache = new(cacheBytes);
    private readonly List<Dictionary<string, Func<Stream>>> places = [];
    private readonly Dictionary<string, SoundClip> clips = new(StringComparer.OrdinalIgnoreCase);

    internal long CachedBytes => cache.Bytes;

    /// <summary>Adds the sounds of a folder and of those below it. Dispose the answer to take them out again.</summary>
    public IDisposable AddFolder(string folder) =>
        Add(Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(folder, path)),
            name => File.OpenRead(Path.Combine(folder, name)));

    /// <summary>Adds the WAV and OGG files among these, of a bundle for example. They are opened on workers too, and must be able to seek.</summary>
    public IDisposable Add(IEnumerable<string> files, Func<string, Stream> open)
    {
        var place = new Dictionary<string, Func<Stream>>(StringComparer.OrdinalIgnoreCase);
        foreach (var file in files.Where(IsSound))
            place[Key(file)] = () => open(file);
        places.Add(place);
        Forget(place.Keys);
        return new Removal(this, place);
    }

    public bool Has(string name) => Find(Key(name)) != null;

    /// <summary>A sound that is missing or damaged is reported once; in its place comes a silent one of length 0.</summary>
    public SoundClip Get(string name)
    {
        var key = Key(name);
        if (!clips.TryGetValue(key, out var clip))
            clips[key] = clip = Make(key);
        return clip;
    }

    private SoundClip Make(string key)
    {
        if (Find(key) is not { } open)
        {
            log.Error($"There is no sound '{key}'. Check the name, or add {key}.ogg to the sounds ({places.Sum(place => place.Count)} are known).");
            return SoundClip.Silence(key);
        }
        try
        {
            using var file = open();
            return new(key, SoundFile.ReadFormat(file), clip => cache.Get(clip, () => Decode(key, open)));
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            log.Error($"The sound '{key}' can't be read: {e.Message}. It stays silent.");
            return SoundClip.Silence(key);
        }
    }

    private short[] Decode(string key, Func<Stream> open)
    {
        try
        {
            using var file = open();
            return SoundFile.ReadSamples(file);
        }
        catch (Exception e)
        {
            log.Error($"The sound '{key}' can't be decoded. It stays silent.", e);
            return [];
        }
    }

    private Func<Stream>? Find(string key)
    {
        for (var i = places.Count - 1; i >= 0; i--)
        {
            if (places[i].TryGetValue(key, out var open))
                return open;
        }
        return null;
    }

    private void Forget(IEnumerable<string> keys)
    {
        foreach (var key in keys)
        {
            if (clips.Remove(key, out var clip))
                cache.Drop(clip);
        }
    }

    private static string Key(string name)
    {
        name = name.Replace('\\', '/');
        return IsSound(name) ? Path.ChangeExtension(name, null) : name;
    }

    private static bool IsSound(string file) => Endings.Contains(Path.GetExtension(file), StringComparer.OrdinalIgnoreCase);

    private sealed class Removal(SoundStore store, Dictionary<string, Func<Stream>> place) : IDisposable
    {
        public void Dispose()
        {
            if (store.places.Remove(place))
                store.Forget(place.Keys);
        }
    }
}
