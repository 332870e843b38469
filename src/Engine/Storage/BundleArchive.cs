using System.IO.Compression;
using System.IO.Hashing;
using System.Text;

namespace Engine;

/// <summary>The files of one bundle, kept packed in memory. Any thread may read.</summary>
internal sealed class BundleArchive
{
    private const int MostFiles = 20_000;
    private const int LongestName = 400;

    private readonly byte[] packed;
    private readonly ZipArchive zip;
    private readonly Dictionary<string, ZipArchiveEntry> entries = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="mostBytes">How large all files may be together; a small archive can hold more than the memory does.</param>
    /// <exception cref="InvalidDataException">It is no archive, or one that must not be used.</exception>
    public BundleArchive(byte[] packed, long mostBytes = 512 << 20)
    {
        this.packed = packed;
        zip = new(new MemoryStream(packed, writable: false));
        if (zip.Entries.Count > MostFiles)
            throw new InvalidDataException($"The bundle holds {zip.Entries.Count} files; {MostFiles} are allowed.");
        foreach (var entry in zip.Entries)
            Add(entry);
        if (entries.Values.Sum(e => (decimal)e.Length) is var size && size > mostBytes)
            throw new InvalidDataException($"The bundle's files have {size} bytes unpacked; {mostBytes} are allowed.");
    }

    /// <summary>A bundle that comes with the program can lie unpacked, so that its files can be read and compared like any others.</summary>
    public static BundleArchive FromFolder(string folder)
    {
        using var packed = new MemoryStream();
        ZipFile.CreateFromDirectory(folder, packed, CompressionLevel.NoCompression, includeBaseDirectory: false);
        return new(packed.ToArray());
    }

    /// <summary>In the order of the archive, with "/" between folders.</summary>
    public List<string> Files { get; } = [];

    /// <summary>The file of this path in any case; else the first one with this name, its folder and extension left out.</summary>
    public string? Find(string name) =>
        entries.TryGetValue(name, out var entry)
            ? PathOf(entry)
            : Files.Find(f => Path.GetFileNameWithoutExtension(f).Equals(name, StringComparison.OrdinalIgnoreCase));

    public byte[] Read(string file)
    {
        var entry = entries[file];
        lock (zip)
        {
            using var from = entry.Open();
            var content = new byte[entry.Length];
            if (from.ReadAtLeast(content, content.Length, throwOnEndOfStream: false) < content.Length)
                throw new InvalidDataException($"'{file}' in the bundle is shorter than the archive says.");
            return content;
        }
    }

    /// <summary>Unpacks every file once and compares its checksum, which ZipArchive doesn't do. No checksum covers the names, but each is written twice.</summary>
    /// <exception cref="InvalidDataException">The archive is damaged.</exception>
    public void Check()
    {
        if (NamesWithoutHeader().FirstOrDefault() is { } renamed)
            throw new InvalidDataException($"The name '{renamed}' in the bundle is damaged, or longer than {LongestName} bytes.");
        if (Files.Find(file => Crc32.HashToUInt32(Read(file)) != entries[file].Crc32) is { } changed)
            throw new InvalidDataException($"'{changed}' in the bundle is damaged: its checksum differs.");
    }

    private void Add(ZipArchiveEntry entry)
    {
        string path = PathOf(entry);
        if (PathBelow.Leaves(path))
            throw new InvalidDataException($"The bundle holds '{entry.FullName}', a path that leaves its folder.");
        if (path.EndsWith('/'))
            return;
        if (!entries.TryAdd(path, entry))
            throw new InvalidDataException($"The bundle holds '{path}' twice.");
        Files.Add(path);
    }

    /// <summary>
    /// The names of the directory at the end, which is all that ZipArchive reads, without those that stand in a header before a file.
    /// A file may be full of what looks like headers, so nothing of these is kept.
    /// </summary>
    private HashSet<string> NamesWithoutHeader()
    {
        const int LengthAt = 26, NameAt = 30;
        var names = zip.Entries.Select(entry => entry.FullName).ToHashSet();
        var missing = names.GetAlternateLookup<ReadOnlySpan<char>>();
        Span<char> name = stackalloc char[LongestName];
        for (ReadOnlySpan<byte> rest = packed; rest.IndexOf("PK\u0003\u0004"u8) is >= 0 and var at && at + NameAt <= rest.Length; rest = rest[(at + 1)..])
        {
            int length = rest[at + LengthAt] | rest[at + LengthAt + 1] << 8;
            if (length <= LongestName && at + NameAt + length <= rest.Length)
                missing.Remove(name[..Encoding.UTF8.GetChars(rest.Slice(at + NameAt, length), name)]);
        }
        return names;
    }

    private static string PathOf(ZipArchiveEntry entry) => entry.FullName.Replace('\\', '/');
}
