using System.Diagnostics;
using System.Text.Json;

namespace Engine;

/// <summary>What a program did to its preferences since it last wrote them.</summary>
internal sealed class PreferenceChanges
{
    /// <summary>All keys were deleted before <see cref="Values"/> were set.</summary>
    public bool DeletesAll { get; init; }

    /// <summary>Null deletes a key.</summary>
    public Dictionary<string, object?> Values { get; } = [];

    public bool IsEmpty => !DeletesAll && Values.Count == 0;
}

/// <summary>The file of the preferences, which several programs may share: each writes only its own changes into it. One thread at a time.</summary>
/// <param name="patience">How long another program may keep the file or its lock.</param>
internal sealed class PreferencesFile(string path, Log log, TimeSpan patience)
{
    private readonly List<PreferenceChanges> unwritten = [];
    private bool startedBlind;

    /// <summary>Keys that the file had although the program began without them.</summary>
    private HashSet<string> unseen = [];

    public Dictionary<string, object> ReadAtStart()
    {
        try
        {
            return ReadUnlocked();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The game will make up a new device id, among other things. That must not replace the real one.
            startedBlind = true;
            log.Error($"The preferences in {path} can't be read. The program runs without them and leaves their values as they are.", e);
            return [];
        }
    }

    /// <summary>Also writes the changes of earlier calls that failed.</summary>
    public void Write(PreferenceChanges changes)
    {
        if (!changes.IsEmpty)
            unwritten.Add(changes);
        if (unwritten.Count == 0)
            return;
        try
        {
            using var locked = Lock();
            var values = ReadOrSetAside();
            if (startedBlind)
                unseen = [.. values.Keys];
            startedBlind = false;
            unwritten.ForEach(each => Apply(each, values));
            WholeFile.Write(path, PreferencesFormat.Write(values));
            unwritten.Clear();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Error($"The preferences can't be written to {path}; the next flush tries again.", e);
        }
    }

    private void Apply(PreferenceChanges changes, Dictionary<string, object> values)
    {
        foreach (var key in changes.DeletesAll ? values.Keys.Except(unseen).ToArray() : [])
            values.Remove(key);
        foreach (var (key, value) in changes.Values.Where(change => !unseen.Contains(change.Key)))
        {
            if (value == null)
                values.Remove(key);
            else
                values[key] = value;
        }
    }

    /// <summary>The file is only ever replaced as a whole, so reading needs no lock and works on a full disk too.</summary>
    private Dictionary<string, object> ReadUnlocked()
    {
        try
        {
            return Read();
        }
        catch (JsonException)
        {
            using var locked = Lock();
            return ReadOrSetAside();
        }
    }

    private Dictionary<string, object> ReadOrSetAside()
    {
        try
        {
            return Read();
        }
        catch (JsonException e)
        {
            var aside = path + ".damaged";
            File.Move(path, aside, overwrite: true);
            log.Error($"The preferences in {path} can't be read and start anew; the old file is now {aside}.", e);
            return [];
        }
    }

    private Dictionary<string, object> Read() => !File.Exists(path)
        ? []
        : PreferencesFormat.Read(Patiently(() => File.ReadAllBytes(path)), key => log.Warning($"The value of '{key}' in {path} can't be read and is left out."));

    /// <summary>The lock is a file of its own because the preferences' file is replaced with every write.</summary>
    private FileStream Lock()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return Patiently(() => new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
    }

    private T Patiently<T>(Func<T> open)
    {
        var began = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return open();
            }
            catch (IOException) when (Stopwatch.GetElapsedTime(began) < patience)
            {
                Thread.Sleep(10);
            }
        }
    }
}
