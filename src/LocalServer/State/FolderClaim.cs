using System.Text.Json;
using Engine;

namespace LocalServer;

/// <summary>Where a running server is found.</summary>
/// <param name="Address">The base address, without a slash at its end.</param>
public sealed record ServerPlace(string Address, int GamePort, bool IsTestMode);

public sealed class FolderInUseException(string folder, Exception cause) : IOException($"Another server owns the folder {folder}.", cause);

/// <summary>Makes a server the only one in its folder, and tells others where to find it. The system ends the claim also when the process dies.</summary>
internal sealed class FolderClaim : IDisposable
{
    /// <summary>How the systems say that somebody else holds a file: Windows in two ways, then Linux and macOS.</summary>
    private static readonly int[] heldByAnother = [unchecked((int)0x80070020), unchecked((int)0x80070021), 11, 35];

    private readonly string folder;
    private readonly FileStream held;

    /// <exception cref="FolderInUseException"/>
    public FolderClaim(string folder)
    {
        this.folder = folder;
        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, "server.lock");
        try
        {
            held = new(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException e) when (heldByAnother.Contains(e.HResult))
        {
            throw new FolderInUseException(folder, e);
        }
        // A server that crashed has left its place behind.
        WholeFile.Delete(PlaceFile(folder));
    }

    /// <summary>Returns null while the folder's owner is starting or ending.</summary>
    public static ServerPlace? FindOwner(string folder)
    {
        try
        {
            return JsonSerializer.Deserialize<ServerPlace>(File.ReadAllBytes(PlaceFile(folder)));
        }
        // Windows says that there is no permission for a file that is just going.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Announce(ServerPlace place) => WholeFile.WriteUnflushed(PlaceFile(folder), JsonSerializer.SerializeToUtf8Bytes(place));

    public void Dispose()
    {
        if (Directory.Exists(folder))
            WholeFile.Delete(PlaceFile(folder));
        held.Dispose();
    }

    private static string PlaceFile(string folder) => Path.Combine(folder, "server.json");
}
