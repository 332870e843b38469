namespace Engine;

/// <summary>Files that are there as a whole or not at all, also after a crash or a power cut.</summary>
public static class WholeFile
{
    /// <summary>Writes the parts, one after the other, beside the old file, which they then replace. Makes missing folders.</summary>
    public static void Write(string path, params ReadOnlySpan<byte[]> parts) => Write(path, flushToDisk: true, parts);

    /// <summary>For files that change often: safe against a crash of the program, but it doesn't wait for the disk, so not against a power cut.</summary>
    public static void WriteUnflushed(string path, byte[] content) => Write(path, flushToDisk: false, [content]);

    private static void Write(string path, bool flushToDisk, ReadOnlySpan<byte[]> parts)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string aside = path + ".new";
        using (var file = new FileStream(aside, OnlyForThisUser()))
        {
            foreach (byte[] part in parts)
                file.Write(part);
            // Renamed before its content is on the disk, the file could be empty after a power cut.
            file.Flush(flushToDisk);
        }
        File.Move(aside, path, overwrite: true);
    }

    private static FileStreamOptions OnlyForThisUser()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.None };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
