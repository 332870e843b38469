using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How the C library deals with the memory of native libraries, such as that of pictures.</summary>
public static partial class SystemMemory
{
    private const int TrimThreshold = -1;
    private const int MappingThreshold = -3;
    private const int LargePiece = 128 << 10;
    private const int MostKept = 1 << 20;

    /// <summary>
    /// Returns what is freed to the system. Left alone, the library on Linux learns from each large picture to keep pieces of that size, so the game
    /// would hold what the largest screen once needed. Call it first.
    /// </summary>
    public static void KeepLittle()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MappingThreshold, LargePiece);
            SetOption(TrimThreshold, MostKept);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries have no such options.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
