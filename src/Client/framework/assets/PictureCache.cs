using System.Security.Cryptography;
using Engine;
using SkiaSharp;

namespace common;

/// <summary>A picture from the content host.</summary>
/// <param name="Name">For <see cref="Picture.Art"/>.</param>
public sealed record RemoteTexture(string Name, SKSize Size);

/// <summary>The bytes of a picture that is known to decode.</summary>
public sealed record PictureContent(byte[] Bytes, SKSize Size)
{
    /// <summary>Decodes the whole picture, so call it off the main thread.</summary>
    /// <exception cref="InvalidDataException">The bytes are no picture.</exception>
    public static PictureContent Check(byte[] bytes) => new(bytes, PictureSource.Check(bytes));

    /// <summary>Content hosts answer with a picture of a few pixels where they have none.</summary>
    public bool IsPlaceholder => Size.Width <= 5;
}

/// <summary>
/// The downloaded pictures of one host, in memory and on the disk, for the game's loader and the framework's alike. A picture is
/// named by a root folder and its path on the content host. Errors reach the caller, who knows the log that they belong in.
/// </summary>
public sealed class PictureCache
{
    /// <summary>The folder of the pictures that change. Only files in here are ever deleted for their age.</summary>
    public const string ExpiringFolder = "dataFiles";

    private readonly PictureSource downloads = new("the downloaded pictures");
    private readonly Dictionary<string, RemoteTexture> known = [];
    private readonly Lock disk = new();
    private readonly Host host;

    private PictureCache(Host host)
    {
        this.host = host;
        host.Pictures.Add(downloads);
    }

    public static PictureCache Of(Host host) => host.Services.Get(() => new PictureCache(host));

    /// <summary>The root folder of one version of the cache, with a separator at its end.</summary>
    public string Root(string version) => Path.Combine(host.DataFolder.Cache, version) + Path.DirectorySeparatorChar;

    /// <returns>Null for a path that would lead out of the root.</returns>
    public static string? FileOf(string root, string path)
    {
        var below = path.TrimStart('/');
        return PathBelow.Leaves(below) ? null : Path.Combine(root, below);
    }

    /// <summary>Makes a picture known to the host.</summary>
    public RemoteTexture Add(string path, string file, PictureContent content)
    {
        var name = "downloads/" + path.TrimStart('/');
        downloads.Add(name, content.Bytes);
        return known[file] = new(name, content.Size);
    }

    /// <summary>The picture in that file. A file that can't be used is deleted.</summary>
    /// <param name="log">Gets the file that is read, unless its picture is in memory.</param>
    /// <param name="warn">Gets the reason why the file can't be used.</param>
    /// <returns>Null if the picture must be downloaded.</returns>
    public RemoteTexture? Read(string path, string file, Action<string> log, Action<string> warn)
    {
        if (!File.Exists(file))
            return null;
        if (known.TryGetValue(file, out var texture))
            return texture;
        log(file);
        try
        {
            var bytes = WithoutSeal(File.ReadAllBytes(file));
            return Add(path, file, new(bytes, PictureSource.Measure(bytes)));
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            warn($"The picture in {file} can't be used and is loaded again: {e.Message}");
            host.Guard(() => File.Delete(file), this, "deleting it");
            return null;
        }
    }

    /// <summary>Writes off the main thread. The file is there whole or not at all.</summary>
    public Task Save(string file, PictureContent content) => host.Work.Run(() =>
    {
        // The same picture may have been asked for twice.
        lock (disk)
            WholeFile.Write(file, content.Bytes, SHA256.HashData(content.Bytes));
    });

    /// <summary>Deletes the older files in a folder and below it, off the main thread.</summary>
    /// <returns>The files that were deleted.</returns>
    public Task<List<string>> DeleteOlder(string folder, TimeSpan age)
    {
        var limit = host.Time.Now.UtcDateTime - age;
        return host.Work.Run(() =>
        {
            var files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*", SearchOption.AllDirectories) : [];
            var old = files.Where(file => File.GetLastWriteTimeUtc(file) < limit).ToList();
            old.ForEach(File.Delete);
            return old;
        });
    }

    /// <summary>A cached picture ends with a hash of itself, so that a damaged one is found before it is shown. Decoders don't mind.</summary>
    private static byte[] WithoutSeal(byte[] content)
    {
        var length = content.Length - SHA256.HashSizeInBytes;
        return length > 0 && SHA256.HashData(content.AsSpan(0, length)).AsSpan().SequenceEqual(content.AsSpan(length))
            ? content[..length]
            : throw new InvalidDataException("The file is damaged.");
    }
}
