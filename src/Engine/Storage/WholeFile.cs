using System.Diagnostics;

namespace Engine;

/// <summary>Files that are there as a whole or not at all, also after a crash or a power cut.</summary>
public static class WholeFile
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(3);

    /// <summary>Writes the parts, one after the other, beside the old file, which they then replace. Makes missing folders.</summary>
    public static void Write(string path, params ReadOnlySpan<byte[]> parts)
    {
        WriteBeside(path, flushToDisk: true, parts);
        Replace(path);
    }

    /// <summary>For files that change often: safe against a crash of the program, but it doesn't wait for the disk, so not against a power cut.</summary>
    public static void WriteUnflushed(string path, byte[] content)
    {
        WriteBeside(path, content);
        Replace(path);
    }

    /// <summary>Where the new content of a file lies until it replaces the old one.</summary>
    public static string Beside(string path) => path + ".new";

    /// <summary>The first half of <see cref="WriteUnflushed"/>, for several files that are to change together.</summary>
    public static void WriteBeside(string path, byte[] content) => WriteBeside(path, flushToDisk: false, [content]);

    /// <summary>The second half.</summary>
    public static void Replace(string path) => Patiently(() => File.Move(Beside(path), path, overwrite: true));

    /// <summary>Does nothing if there is no such file.</summary>
    public static void Delete(string path) => Patiently(() => File.Delete(path));

    /// <summary>Tries it again as long as another program has the file.</summary>
    internal static T Patiently<T>(Func<T> use, TimeSpan patience)
    {
        var began = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return use();
            }
            // Windows also says that there is no permission, for instance while the file is just being replaced.
            catch (Exception e) when (
                (e is IOException || (e is UnauthorizedAccessException && OperatingSystem.IsWindows())) && Stopwatch.GetElapsedTime(began) < patience)
            {
                Thread.Sleep(10);
            }
        }
    }

    /// <summary>Windows neither replaces nor deletes a file while anybody reads it, if only a virus scanner. On other systems readers are in nobody's way.</summary>
    private static void Patiently(Action change) => Patiently(() =>
    {
        change();
        return true;
    }, OperatingSystem.IsWindows() ? patience : TimeSpan.Zero);

    private static void WriteBeside(string path, bool flushToDisk, ReadOnlySpan<byte[]> parts)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new FileStream(Beside(path), OnlyForThisUser());
        foreach (byte[] part in parts)
            file.Write(part);
        // Renamed before its content is on the disk, the file could be empty after a power cut.
        file.Flush(flushToDisk);
    }

    private static FileStreamOptions OnlyForThisUser()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.None };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
