namespace Engine;

/// <summary>
/// Small values that outlive the program, by key. A value read as another type than it was stored with counts as absent.
/// For the main thread; files are written on another.
/// </summary>
public sealed class Preferences : IDisposable
{
    private readonly PreferencesFile file;
    private readonly Dictionary<string, object> values;
    private PreferenceChanges changes = new();
    private Task writing = Task.CompletedTask;

    /// <param name="patience">How long to wait while another program has the file; three seconds by default.</param>
    /// <exception cref="IOException">The file is there, but stays locked or may not be read.</exception>
    public Preferences(DataFolder folder, Log log, TimeSpan? patience = null)
    {
        file = new(Path.Combine(folder.Data, "preferences.json"), log, patience ?? TimeSpan.FromSeconds(3));
        values = file.ReadAtStart();
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int whenAbsent = 0) => Get(key, whenAbsent);

    public float GetFloat(string key, float whenAbsent = 0) => Get(key, whenAbsent);

    public string GetText(string key, string whenAbsent = "") => Get(key, whenAbsent);

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetText(string key, string value) => Set(key, value);

    /// <summary>
    /// Stores a text on which all programs with this file must agree. If another one has stored its own since this one has started, that one holds. It waits
    /// for the disk.
    /// </summary>
    public string AgreeOn(string key, string proposal)
    {
        Flush().Wait();
        var agreed = file.AgreeOn(key, proposal);
        values[key] = agreed;
        return agreed;
    }

    public void Delete(string key)
    {
        if (values.Remove(key))
            changes.Values[key] = null;
    }

    public void DeleteAll()
    {
        values.Clear();
        changes = new() { DeletesAll = true };
    }

    /// <summary>Writes what has changed. The frame need not wait for the task.</summary>
    public Task Flush()
    {
        var flushed = changes;
        changes = new();
        return writing = writing.ContinueWith(_ => file.Write(flushed), TaskScheduler.Default);
    }

    /// <summary>Returns when everything is on the disk.</summary>
    public void Dispose() => Flush().Wait();

    private T Get<T>(string key, T whenAbsent) => values.TryGetValue(key, out var value) && value is T wanted ? wanted : whenAbsent;

    private void Set(string key, object value)
    {
        if (!value.Equals(values.GetValueOrDefault(key)))
            changes.Values[key] = value;
        values[key] = value;
    }
}
