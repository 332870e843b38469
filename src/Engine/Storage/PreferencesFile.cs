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
            WholeFile.Write(path, PreferencesFormat.Write(values));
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
            WholeFile.Write(path, PreferencesFormat.Write(values));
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
        : PreferencesFormat.Read(
            WholeFile.Patiently(() => File.ReadAllBytes(path), patience),
            key => log.Warning($"The value of '{key}' in {path} can't be read and is left out."));

    /// <summary>The lock is a file of its own because the preferences' file is replaced with every write.</summary>
    private FileStream Lock()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return WholeFile.Patiently(() => new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), patience);
    }
}
