using System.Collections.Concurrent;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace LocalServer;

/// <summary>What the content host hands out; content/hosted/README.md has the rules. Files are read anew for every request, on any thread.</summary>
/// <param name="ownFolder">This server's own files, which go before the program's.</param>
/// <param name="contentFolder">The program's content; by default the folder beside the program.</param>
/// <param name="time">The server's clock.</param>
public sealed class HostedFiles(string ownFolder, string? contentFolder = null, TimeProvider? time = null)
{
    private const string BundleEnding = ".bundle";
    private const char StampMark = '@';
    private const string EveryBrand = "every-brand";

    private static readonly string[] BrandFolders = ["kavrels", "brisko", "tessora"];
    private static readonly DateTimeOffset FixedTime = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);

    // The messages of each login and match name many bundles, which would all be packed again for their stamps.
    private static readonly TimeSpan StampLife = TimeSpan.FromSeconds(1);
    private readonly ConcurrentDictionary<string, (string Path, long MadeAt)> stamped = new();

    private readonly TimeProvider time = time ?? TimeProvider.System;
    private readonly string content = contentFolder ?? Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>The paths of all files and bundles, with "every-brand" left as it is.</summary>
    public IEnumerable<string> Paths => Roots.SelectMany(root => FilesBelow(root).Keys).Select(OutsideBundle).Distinct().Order(StringComparer.Ordinal);

    public IEnumerable<string> Bundles => Paths.Where(IsBundle);

    private string[] Roots => [ownFolder, Path.Combine(content, "hosted")];

    /// <summary>Adds or replaces a file on this server alone. A file inside a bundle begins a new bundle, which hides the program's.</summary>
    public void Put(string path, byte[] bytes)
    {
        if (PathBelow.Leaves(path))
            throw new ArgumentException($"The path '{path}' leaves the content host's folder.", nameof(path));
        var file = Path.Combine(ownFolder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
        stamped.Clear();
    }

    public void Put(string path, string text) => Put(path, Encoding.UTF8.GetBytes(text));

    /// <summary>
    /// Returns the path behind a first folder such as "@3fa9c1d2", which changes with the content and which the host ignores.
    /// It makes clients fetch a changed file that they would otherwise take from their cache. A path that has a stamp keeps it.
    /// Files that are changed by others than <see cref="Put(string, byte[])"/> may keep their stamp for a second.
    /// </summary>
    public string Stamped(string path)
    {
        if (path.StartsWith(StampMark))
            return path;
        if (!stamped.TryGetValue(path, out var known) || time.GetElapsedTime(known.MadeAt) > StampLife)
            stamped[path] = known = (Stamp(path), time.GetTimestamp());
        return known.Path;
    }

    private string Stamp(string path) => Read(path) is { } bytes ? $"{StampMark}{Convert.ToHexStringLower(SHA256.HashData(bytes), 0, 4)}/{path}" : path;

    /// <summary>The file, or the bundle as a zip archive; null if there is none.</summary>
    public byte[]? Read(string path)
    {
        if (path.StartsWith(StampMark))
            path = path[(path.IndexOf('/') + 1)..];
        if (PathBelow.Leaves(path))
            return null;
        string[] candidates = path.Split('/', 2) is [var brand, var rest] && BrandFolders.Contains(brand) ? [path, $"{EveryBrand}/{rest}"] : [path];
        return Roots.SelectMany(root => candidates.Select(candidate => Read(root, candidate))).FirstOrDefault(bytes => bytes != null);
    }

    private byte[]? Read(string root, string path)
    {
        var place = Path.Combine(root, path);
        var bundle = IsBundle(path) ? place : place + BundleEnding;
        if (Directory.Exists(bundle))
            return Zip(FilesBelow(bundle));
        var file = File.Exists(place) ? place : FindLinked(root, path);
        return file == null ? null : File.ReadAllBytes(file);
    }

    /// <summary>Asks the link lists of the folders above the path, the nearest first.</summary>
    private string? FindLinked(string root, string path)
    {
        var names = path.Split('/');
        for (var depth = names.Length - 1; depth >= 0; depth--)
        {
            var list = Path.Combine([root, .. names[..depth], LinkList.FileName]);
            if (File.Exists(list) && LinkList.Read(list, content).TryGetValue(string.Join('/', names[depth..]), out var source))
                return source;
        }
        return null;
    }

    /// <summary>Maps each path below the folder to the file that holds its bytes. A real file goes before a link.</summary>
    private Dictionary<string, string> FilesBelow(string folder)
    {
        var files = new Dictionary<string, string>();
        if (!Directory.Exists(folder))
            return files;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(folder, file).Replace('\\', '/');
            if (Path.GetFileName(file) != LinkList.FileName)
            {
                files[path] = file;
                continue;
            }
            foreach (var (name, source) in LinkList.Read(file, content))
                files.TryAdd(path[..^LinkList.FileName.Length] + name, source);
        }
        return files;
    }

    /// <summary>The same files always give the same bytes. Upper folders come first, because the client opens a bundle's first template.</summary>
    private static byte[] Zip(Dictionary<string, string> files)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            foreach (var path in files.Keys.OrderBy(path => path.Count('/')).ThenBy(path => path, StringComparer.Ordinal))
            {
                var entry = zip.CreateEntry(path, CompressionLevel.Fastest);
                entry.LastWriteTime = FixedTime;
                using var packed = entry.Open();
                packed.Write(File.ReadAllBytes(files[path]));
            }
        }
        return bytes.ToArray();
    }

    private static bool IsBundle(string path) => path.EndsWith(BundleEnding, StringComparison.Ordinal);

    private static string OutsideBundle(string path) =>
        path.IndexOf(BundleEnding + "/", StringComparison.Ordinal) is >= 0 and var at ? path[..(at + BundleEnding.Length)] : path;
}
