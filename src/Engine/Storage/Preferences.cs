using System.Text.Json;

namespace Engine;

/// <summary>
/// Small values that outlive the program, by key. A value read as another type than it was stored with counts as absent.
/// For the main thread; files are written on another.
/// </summary>
public sealed class Preferences : IDisposable
{
    private readonly string path;
    private readonly Log log;
    private readonly Dictionary<string, object> values;
    private Task writing = Task.CompletedTask;
    private volatile bool changed;

    public Preferences(DataFolder folder, Log log)
    {
        path = Path.Combine(folder.Data, "preferences.json");
        this.log = log;
        values = Read();
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int whenAbsent = 0) => Get(key, whenAbsent);

    public float GetFloat(string key, float whenAbsent = 0) => Get(key, whenAbsent);

    public string GetText(string key, string whenAbsent = "") => Get(key, whenAbsent);

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetText(string key, string value) => Set(key, value);

    public void Delete(string key) => changed |= values.Remove(key);

    public void DeleteAll()
    {
        values.Clear();
        changed = true;
    }

    /// <summary>Writes what has changed. The frame need not wait for the task.</summary>
    public Task Flush()
    {
        if (!changed)
            return writing;
        changed = false;
        var now = new Dictionary<string, object>(values);
        return writing = writing.ContinueWith(_ => Write(now), TaskScheduler.Default);
    }

    /// <summary>Returns when everything is on the disk.</summary>
    public void Dispose() => Flush().Wait();

    private T Get<T>(string key, T whenAbsent) => values.TryGetValue(key, out var value) && value is T wanted ? wanted : whenAbsent;

    private void Set(string key, object value)
    {
        changed |= !values.TryGetValue(key, out var old) || !old.Equals(value);
        values[key] = value;
    }

    private void Write(Dictionary<string, object> now)
    {
        try
        {
            WholeFile.Write(path, PreferencesFormat.Write(now));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            changed = true;
            log.Error($"The preferences can't be written to {path}; the next flush tries again.", e);
        }
    }

    private Dictionary<string, object> Read()
    {
        try
        {
            return File.Exists(path) ? PreferencesFormat.Read(File.ReadAllBytes(path)) : [];
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            SetAside(e);
            return [];
        }
    }

    private void SetAside(Exception fault)
    {
        string aside = path + ".damaged";
        try
        {
            File.Move(path, aside, overwrite: true);
            log.Error($"The preferences in {path} can't be read and start anew; the old file is now {aside}.", fault);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Error($"The preferences in {path} can't be read and start anew; nor can the file be renamed: {e.Message}", fault);
        }
    }
}
