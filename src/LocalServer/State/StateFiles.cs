using System.Text.Json;
using Engine;

namespace LocalServer;

/// <summary>
/// The JSON files of a folder, of which several change as one: after a crash or a failed write, all of them are changed or none is.
/// The new files are written beside the old ones first. Then a list of them is written, and from that moment the change counts:
/// what a crash or an error leaves undone of it is done before the next file is read or changed.
/// </summary>
internal sealed class StateFiles(string folder)
{
    /// <summary>Has the length of each new file under its name, and null for a file that goes.</summary>
    private readonly string listPath = Path.Combine(folder, "changes.list");

    /// <summary>True if no list is left. At the start there may be one, because the last server may have been killed.</summary>
    private bool isFinished;

    /// <summary>Raised before each single step on the disk, for a run that stops the server between any two of them.</summary>
    internal event Action? Stepping;

    /// <summary>The names of those that there are.</summary>
    public IEnumerable<string> Files
    {
        get
        {
            Finish();
            return Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json").Select(path => Path.GetFileNameWithoutExtension(path)) : [];
        }
    }

    public string PathOf(string file) => Path.Combine(folder, file + ".json");

    /// <summary>Returns null if there is no such file.</summary>
    public byte[]? Read(string file)
    {
        Finish();
        var path = PathOf(file);
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }

    /// <summary>Changes nothing if it throws.</summary>
    /// <param name="changes">The new content of each file; null deletes it.</param>
    public void Change(IReadOnlyDictionary<string, byte[]?> changes)
    {
        Finish();
        var list = changes.ToDictionary(change => change.Key, change => change.Value?.Length);
        try
        {
            foreach (var (file, content) in changes)
            {
                if (content != null)
                    WriteBeside(PathOf(file), content);
            }
            // A single file needs no list, because it is replaced in one step.
            if (changes.Count == 1)
            {
                Apply(list);
                return;
            }
            WriteBeside(listPath, JsonSerializer.SerializeToUtf8Bytes(list));
            Replace(listPath);
        }
        catch
        {
            // On a full disk, other changes need this room.
            foreach (var beside in changes.Keys.Select(PathOf).Append(listPath).Select(WholeFile.Beside).Where(File.Exists))
                File.Delete(beside);
            throw;
        }
        isFinished = false;
        try
        {
            Finish(list);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The change counts all the same. The next one tries again, and reports the error if it is still there.
        }
    }

    /// <summary>Finishes the last change if a crash or an error has kept it from that.</summary>
    private void Finish()
    {
        if (isFinished)
            return;
        if (File.Exists(listPath))
        {
            var list = ReadList();
            // A power cut can leave new files empty. Then the old ones stay, which fit together.
            Finish(list.All(entry => IsWhole(entry.Key, entry.Value)) ? list : []);
        }
        isFinished = true;
    }

    private void Finish(Dictionary<string, int?> list)
    {
        Apply(list);
        Delete(listPath);
        isFinished = true;
    }

    private Dictionary<string, int?> ReadList()
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, int?>>(File.ReadAllBytes(listPath)) ?? [];
        }
        catch (JsonException)
        {
            // A power cut can empty the list too.
            return [];
        }
    }

    /// <summary>True also for a file that has taken its place already.</summary>
    private bool IsWhole(string file, int? length) =>
        length == null || new FileInfo(WholeFile.Beside(PathOf(file))) is not { Exists: true } written || written.Length == length;

    private void Apply(Dictionary<string, int?> list)
    {
        foreach (var (file, length) in list)
        {
            var path = PathOf(file);
            if (length == null)
                Delete(path);
            else if (File.Exists(WholeFile.Beside(path)))
                Replace(path);
        }
    }

    private void WriteBeside(string path, byte[] content)
    {
        Stepping?.Invoke();
        WholeFile.WriteBeside(path, content);
    }

    private void Replace(string path)
    {
        Stepping?.Invoke();
        WholeFile.Replace(path);
    }

    private void Delete(string path)
    {
        Stepping?.Invoke();
        WholeFile.Delete(path);
    }
}
