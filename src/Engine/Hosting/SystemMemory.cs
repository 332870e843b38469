using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How the C library deals with the memory of native libraries, such as that of pictures.</summary>
public static partial class SystemMemory
{
    private const int TrimThreshold = -1;
    private const int MappingThreshold = -3;
    private const int MostArenas = -8;
    private const int LargePiece = 128 << 10;
    private const int MostKept = 1 << 20;
    private const int LargeLayer = 1 << 20;
    private const int MostKeptForLayers = 4 << 20;

    /// <summary>
    /// Returns what is freed to the system. Left alone, the library on Linux learns from each large picture to keep pieces of that size, so the game
    /// would hold what the largest screen once needed. Call it first.
    /// </summary>
    public static void KeepLittle() => Set(LargePiece, MostKept);

    /// <summary>
    /// Keeps what is freed for the next frame, where the CPU draws. Each fading layer is a picture as large as what it holds, and to get that from the
    /// system anew takes longer than to draw on it.
    /// </summary>
    internal static void KeepLayers() => Set(LargeLayer, MostKeptForLayers);

    private static void Set(int largePiece, int mostKept)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MappingThreshold, largePiece);
            SetOption(TrimThreshold, mostKept);
            // Else each thread that reads or draws pictures keeps free memory of its own.
            SetOption(MostArenas, 4);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries have no such options.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
