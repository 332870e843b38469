using System.Collections.Concurrent;
using System.Text.Json;
using Engine;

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
            using var hold = KeepOthersOut(name);
            var document = Load<T>(name);
            var result = change(document);
            WholeFile.Write(PathOf(name), JsonSerializer.SerializeToUtf8Bytes(document, Format));
            return result;
        }
    }

    public void Update<T>(string name, Action<T> change) where T : new() => Update<T, bool>(name, document =>
    {
        change(document);
        return true;
    });

    private object LockOf(string name) => locks.GetOrAdd(name, static _ => new object());

    /// <summary>Two games on one machine have a server each, and both keep their players here.</summary>
    private FileStream KeepOthersOut(string name)
    {
        var path = PathOf(name) + ".lock";
        Directory.CreateDirectory(folder);
        for (var tries = 0; ; tries++)
        {
            try
            {
                return new(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (tries < 500 && File.Exists(path))
            {
                Thread.Sleep(10);
            }
        }
    }

    private T Load<T>(string name) where T : new()
    {
        var path = PathOf(name);
        try
        {
            return File.Exists(path) ? JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Format) ?? new() : new();
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{path} is damaged: {e.Message} Mend it, or delete it to begin anew.", e);
        }
    }

    private string PathOf(string name) =>
        name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_') && name.Length > 0
            ? Path.Combine(folder, name + ".json")
            : throw new ArgumentException($"'{name}' can't name a document: only letters, digits, - and _.");
}
