using System.Collections.Concurrent;
using System.Text.Json;

namespace LocalServer;

/// <summary>
/// Documents by name, each in a file of its own. An update is on the disk before it returns, so what was answered is
/// never lost; a file is replaced as a whole, so a crash leaves the old one or the new one.
/// </summary>
public sealed class StateStore(string folder)
{
    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true, IncludeFields = true };

    private readonly ConcurrentDictionary<string, object> locks = new();

    public T Read<T>(string name) where T : new()
    {
        lock (LockOf(name))
            return Load<T>(name);
    }

    /// <summary>Changes a document and answers what the change says. If it throws, nothing has changed.</summary>
    public TResult Update<T, TResult>(string name, Func<T, TResult> change) where T : new()
    {
        lock (LockOf(name))
        {
            var document = Load<T>(name);
            var result = change(document);
            Save(name, document);
            return result;
        }
    }

    public void Update<T>(string name, Action<T> change) where T : new() => Update<T, bool>(name, document =>
    {
        change(document);
        return true;
    });

    private object LockOf(string name) => locks.GetOrAdd(name, static _ => new object());

    private T Load<T>(string name) where T : new()
    {
        var path = PathOf(name);
        return File.Exists(path) ? JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Format) ?? new() : new();
    }

    private void Save<T>(string name, T document)
    {
        Directory.CreateDirectory(folder);
        var path = PathOf(name);
        using (var file = File.Create(path + ".new"))
        {
            JsonSerializer.Serialize(file, document, Format);
            file.Flush(flushToDisk: true);
        }
        File.Move(path + ".new", path, overwrite: true);
    }

    private string PathOf(string name) =>
        name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_') && name.Length > 0
            ? Path.Combine(folder, name + ".json")
            : throw new ArgumentException($"'{name}' can't name a document: only letters, digits, - and _.");
}
