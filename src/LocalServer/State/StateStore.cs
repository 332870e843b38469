using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>
/// Keeps state in JSON files, each with a section for every class stored in it. Whoever gets a section simply changes it:
/// <see cref="Commit"/> writes the files in which something differs, and <see cref="Undo"/> goes back to the last commit.
/// </summary>
internal sealed class StateStore(string folder, Lock serverLock)
{
    private static readonly JsonSerializerOptions format = new() { IncludeFields = true, Converters = { new JsonStringEnumConverter(), new CardsAsText() } };
    private static readonly JsonSerializerOptions fileFormat = new() { WriteIndented = true, AllowDuplicateProperties = false };

    /// <param name="Before">The value as it was when it was handed out.</param>
    private sealed record Section(object Value, byte[] Before);

    /// <summary>The sections of each file as they are on the Disk. Nobody else writes there, because one server owns the folder.</summary>
    private readonly Dictionary<string, Dictionary<string, JsonElement>> files = [];

    private readonly Dictionary<(string File, string Name), Section> handedOut = [];
    private readonly HashSet<string> deleted = [];

    public StateFiles Disk { get; } = new(folder);

    /// <summary>Why the latest changes couldn't be written, such as a full disk; null if they were. Any thread may ask.</summary>
    public string? WriteError { get; private set; }

    /// <summary>How many commits have found a difference.</summary>
    public int Changes { get; private set; }

    /// <summary>A nested class is named with the class around it; a feature's <c>State</c> has the feature's name alone.</summary>
    public static string NameOf<T>() => typeof(T) switch
    {
        { DeclaringType: { } owner, Name: "State" } => owner.Name,
        { DeclaringType: { } owner } type => $"{owner.Name}.{type.Name}",
        var type => type.Name,
    };

    public static InvalidDataException Damaged(string path, JsonException error) =>
        new($"{path} is damaged: {error.Message} Mend it, or delete it to begin anew.", error);

    public T Get<T>(string file) where T : class, new()
    {
        var name = NameOf<T>();
        if (!serverLock.IsHeldByCurrentThread)
            throw new InvalidOperationException($"The state '{name}' is used outside the server's lock. Use it within Backend.Run or Backend.Visit.");
        if (!handedOut.TryGetValue((file, name), out var section))
        {
            var value = Load<T>(file, name);
            handedOut[(file, name)] = section = new(value, Serialize(value));
        }
        return (T)section.Value;
    }

    /// <summary>Takes effect with the next commit.</summary>
    public void Delete(string file) => deleted.Add(file);

    /// <summary>All that has changed is stored, or nothing if this throws.</summary>
    public void Commit()
    {
        if (handedOut.Count == 0 && deleted.Count == 0)
            return;
        // Everything is serialized before anything is written, so that a state that can't be stored leaves no other half stored.
        var changed = new Dictionary<string, Dictionary<string, JsonElement>>();
        foreach (var ((file, name), section) in handedOut)
        {
            var now = Serialize(section.Value);
            if (deleted.Contains(file) || now.AsSpan().SequenceEqual(section.Before))
                continue;
            if (!changed.TryGetValue(file, out var sections))
                changed[file] = sections = new(files[file]);
            sections[name] = JsonElement.Parse(now);
        }
        var written = changed.ToDictionary(change => change.Key, change => (byte[]?)JsonSerializer.SerializeToUtf8Bytes(change.Value, fileFormat));
        foreach (var file in deleted)
            written[file] = null;
        if (written.Count > 0)
        {
            Write(written);
            Changes++;
        }
        foreach (var (file, sections) in changed)
            files[file] = sections;
        foreach (var file in deleted)
            files.Remove(file);
        Undo();
    }

    /// <summary>Forgets the objects that were handed out, so that the next ones are made from what is stored.</summary>
    public void Undo()
    {
        handedOut.Clear();
        deleted.Clear();
    }

    /// <summary>A damaged file must keep the server from starting, since its players would wait for a login that can't come.</summary>
    public void ReadAll()
    {
        // No section is without a name, so this only reads the file.
        foreach (var file in Disk.Files)
            Load<object>(file, name: "");
    }

    private void Write(Dictionary<string, byte[]?> changes)
    {
        try
        {
            Disk.Change(changes);
            WriteError = null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            WriteError = e.Message;
            throw;
        }
    }

    private T Load<T>(string file, string name) where T : class, new()
    {
        try
        {
            if (!files.TryGetValue(file, out var sections))
            {
                // People edit settings.json, and some editors begin a file with a mark of its encoding. Only the reader of streams skips that.
                sections = Disk.Read(file) is { } content ? JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(new MemoryStream(content), fileFormat) : null;
                files[file] = sections ??= [];
            }
            return sections.TryGetValue(name, out var stored) ? stored.Deserialize<T>(format) ?? new() : new();
        }
        catch (JsonException e)
        {
            throw Damaged(Disk.PathOf(file), e);
        }
    }

    private static byte[] Serialize(object value) => JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), format);
}
