using common;
using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>The framework's access to the <see cref="PictureCache"/>. Paths must stay below the cache's root.</summary>
public static class LocalDataUtilities
{
    private static PictureCache Cache => PictureCache.Of(Host.Current);

    private static Log Log => Host.Current.Log;

    public static string GetVersionedPersistentDataPath(string ver = "v2") => Cache.Root(ver);

    /// <param name="imageFilePath">The full path of a file in the cache.</param>
    /// <returns>Null if the file is missing or damaged.</returns>
    public static RemoteTexture? LoadTexture2DFromDisk(string imageFilePath)
    {
        var path = Path.GetRelativePath(GetVersionedPersistentDataPath(), imageFilePath).Replace('\\', '/');
        return Cache.Read(path, FileOf(path), file => Log.Info($"Attempting to load the file {file} locally"), Log.Warning);
    }

    /// <summary>A failure is logged and answered by freeing some space; the task itself never fails.</summary>
    /// <param name="imageFilePath">Below the cache's root.</param>
    public static async Task SaveImageToDisk(string imageFilePath, PictureContent imageTexture)
    {
        Log.Info("Saving image to: " + imageFilePath);
        try
        {
            await Cache.Save(FileOf(imageFilePath), imageTexture);
        }
        catch (Exception e)
        {
            Log.Error($"Cannot save image {imageFilePath} to disk. Exception: {e.Message}", e);
            await FreeSpace();
        }
    }

    /// <param name="folder_uri">Below the cache's root; it is created if it is missing.</param>
    public static async Task DeleteOldLocalFiles(string folder_uri, int days_to_keep)
    {
        var folder = Directory.CreateDirectory(FileOf(folder_uri)).FullName;
        foreach (var file in await Cache.DeleteOlder(folder, TimeSpan.FromDays(days_to_keep)))
            Log.Info("Deleting local file: " + file);
    }

    /// <exception cref="ArgumentException">The path leads out of the cache.</exception>
    internal static string FileOf(string path) => PictureCache.FileOf(GetVersionedPersistentDataPath(), path)
        ?? throw new ArgumentException($"The path '{path}' leads out of the folder of pictures.");

    private static async Task FreeSpace()
    {
        Log.Info("Trying to delete old files saved locally in order to free up some space.");
        try
        {
            await DeleteOldLocalFiles(PictureCache.ExpiringFolder, 0);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("cannot clean old data files: " + e.Message, e);
        }
    }
}
