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

/// <summary>
/// The file of the preferences, which several programs may share: each writes only its own changes into it. One thread at a time.
/// A copy lies beside it and takes its place if it is damaged or lost, for a guest's only key to his player is among them.
/// </summary>
/// <param name="patience">How long another program may keep the file or its lock.</param>
internal sealed class PreferencesFile(string path, Log log, TimeSpan patience)
{
    private readonly string copy = path + ".copy";
    private readonly List<PreferenceChanges> unwritten = [];

    public Dictionary<string, object> ReadAtStart()
    {
        try
        {
            return ReadUnlocked();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Without them the game would make up a new device id, and what the player then wins or buys would be lost with it.
            throw new IOException($"The preferences in {path} can't be read: {e.Message} Close the program that holds the file, or check its permissions.", e);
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
            unwritten.ForEach(each => Apply(each, values));
            WriteTwice(values);
            unwritten.Clear();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Error($"The preferences can't be written to {path}; the next flush tries again.", e);
        }
    }

    /// <returns>The text that the file has for the key now.</returns>
    public string AgreeOn(string key, string proposal)
    {
        try
        {
            using var locked = Lock();
            var values = ReadOrSetAside();
            if (values.GetValueOrDefault(key) is string { Length: > 0 } agreed)
                return agreed;
            values[key] = proposal;
            WriteTwice(values);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Error($"The value of '{key}' can't be written to {path}; the next flush tries again.", e);
            unwritten.Add(new() { Values = { [key] = proposal } });
        }
        return proposal;
    }

    private static void Apply(PreferenceChanges changes, Dictionary<string, object> values)
    {
        if (changes.DeletesAll)
            values.Clear();
        foreach (var (key, value) in changes.Values)
        {
            if (value == null)
                values.Remove(key);
            else
                values[key] = value;
        }
    }

    /// <summary>The copy comes first, so it is never older than the file.</summary>
    private void WriteTwice(Dictionary<string, object> values)
    {
        var content = PreferencesFormat.Write(values);
        WholeFile.Write(copy, content);
        WholeFile.Write(path, content);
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
            log.Error($"The preferences in {path} can't be read, so those of the last copy hold, if there is one; the old file is now {aside}.", e);
            return ReadCopy();
        }
    }

    private Dictionary<string, object> Read() => File.Exists(path) ? Read(path) : ReadCopy();

    private Dictionary<string, object> ReadCopy()
    {
        try
        {
            return File.Exists(copy) ? Read(copy) : [];
        }
        catch (JsonException e)
        {
            log.Error($"The copy of the preferences in {copy} can't be read either, so they start anew.", e);
            return [];
        }
    }

    private Dictionary<string, object> Read(string file) => PreferencesFormat.Read(
        WholeFile.Patiently(() => File.ReadAllBytes(file), patience),
        key => log.Warning($"The value of '{key}' in {file} can't be read and is left out."));

    /// <summary>The lock is a file of its own because the preferences' file is replaced with every write.</summary>
    private FileStream Lock()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return WholeFile.Patiently(() => new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), patience);
    }
}
