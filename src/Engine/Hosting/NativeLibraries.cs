using SkiaSharp;

namespace Engine;

public static class NativeLibraries
{
    /// <summary>Loads the drawing library. Call it first: later a failure would come from any thread, as a page of exceptions.</summary>
    /// <exception cref="NoWindowException">It can't be loaded on this machine.</exception>
    public static void Load()
    {
        try
        {
            _ = SkiaSharpVersion.Native;
        }
        catch (Exception e) when (e.GetBaseException() is DllNotFoundException missing)
        {
            throw new NoWindowException(missing.Message.Contains("libfontconfig")
                ? "The game needs the system library libfontconfig.so.1, which can't be loaded. Install the package 'fontconfig'."
                : $"The game's drawing library can't be loaded. {missing.Message}");
        }
    }
}
