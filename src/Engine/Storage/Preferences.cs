using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Small values that outlive the program, by key. A value read as another type than it was stored with counts as absent.
/// For the main thread; files are written on another.
/// </summary>
public sealed class Preferences : IDisposable
{
    private readonly string path;
    private readonly Log log;
    private readonly StoredPreferences values;
    private Task writing = Task.CompletedTask;
    private volatile bool changed;

    public Preferences(DataFolder folder, Log log)
    {
        path = Path.Combine(folder.Data, "preferences.json");
        this.log = log;
        values = Read();
    }

    public bool Has(string key) => values.Ints.ContainsKey(key) || values.Floats.ContainsKey(key) || values.Texts.ContainsKey(key);

    public int GetInt(string key, int whenAbsent = 0) => values.Ints.GetValueOrDefault(key, whenAbsent);

    public float GetFloat(string key, float whenAbsent = 0) => values.Floats.GetValueOrDefault(key, whenAbsent);

    public string GetText(string key, string whenAbsent = "") => values.Texts.GetValueOrDefault(key, whenAbsent);

    public void SetInt(string key, int value) => Set(values.Ints, key, value);

    public void SetFloat(string key, float value) => Set(values.Floats, key, value);

    public void SetText(string key, string value) => Set(values.Texts, key, value);

    public void Delete(string key) => changed |= values.Ints.Remove(key) | values.Floats.Remove(key) | values.Texts.Remove(key);

    public void DeleteAll()
    {
        values.Ints.Clear();
        values.Floats.Clear();
        values.Texts.Clear();
        changed = true;
    }

    /// <summary>Writes what has changed. The frame need not wait for the task.</summary>
    public Task Flush()
    {
        if (!changed)
            return writing;
        changed = false;
        byte[] now = JsonSerializer.SerializeToUtf8Bytes(values, PreferencesFormat.Default.StoredPreferences);
        return writing = writing.ContinueWith(_ => Write(now), TaskScheduler.Default);
    }

    /// <summary>Returns when everything is on the disk.</summary>
    public void Dispose() => Flush().Wait();

    private void Set<T>(Dictionary<string, T> ofType, string key, T value)
    {
        if (ofType.TryGetValue(key, out T? old) && EqualityComparer<T>.Default.Equals(old, value))
            return;
        Delete(key);
        ofType[key] = value;
        changed = true;
    }

    private void Write(byte[] content)
    {
        try
        {
            WholeFile.Write(path, content);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            changed = true;
            log.Error($"The preferences can't be written to {path}; the next flush tries again.", e);
        }
    }

    private StoredPreferences Read()
    {
        if (!File.Exists(path))
            return new();
        try
        {
            return JsonSerializer.Deserialize(File.ReadAllBytes(path), PreferencesFormat.Default.StoredPreferences)
                ?? throw new JsonException("It holds no values.");
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            SetAside(e);
            return new();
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

/// <summary>The file's form. One table per type, since JSON doesn't tell 1 from 1.0.</summary>
internal sealed record StoredPreferences
{
    public Dictionary<string, int> Ints { get; init; } = [];
    public Dictionary<string, float> Floats { get; init; } = [];
    public Dictionary<string, string> Texts { get; init; } = [];
}

// Made at build time: read by reflection, this small file would cost a good part of the start.
[JsonSourceGenerationOptions(WriteIndented = true, RespectNullableAnnotations = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals)]
[JsonSerializable(typeof(StoredPreferences))]
internal sealed partial class PreferencesFormat : JsonSerializerContext;
