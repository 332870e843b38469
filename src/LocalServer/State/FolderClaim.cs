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
    public static ServerPlace? FindOwner(string folder) => Read(PlaceFile(folder));

    /// <summary>Where the folder's latest server was, which may have ended. Returns null if nobody knows.</summary>
    public static ServerPlace? FindLatest(string folder) => Read(LatestPlaceFile(folder));

    public void Announce(ServerPlace place)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(place);
        WholeFile.WriteUnflushed(PlaceFile(folder), text);
        WholeFile.WriteUnflushed(LatestPlaceFile(folder), text);
    }

    public void Dispose()
    {
        if (Directory.Exists(folder))
            WholeFile.Delete(PlaceFile(folder));
        held.Dispose();
    }

    private static string PlaceFile(string folder) => Path.Combine(folder, "server.json");

    private static string LatestPlaceFile(string folder) => Path.Combine(folder, "latest-server.json");

    private static ServerPlace? Read(string placeFile)
    {
        try
        {
            return JsonSerializer.Deserialize<ServerPlace>(File.ReadAllBytes(placeFile));
        }
        // Windows says that there is no permission for a file that is just going. After a power cut it may be empty.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }
}
