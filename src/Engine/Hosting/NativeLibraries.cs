using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

public static class NativeLibraries
{
    /// <summary>Loads the libraries for drawing and for the window. Call it first: later a failure would come from any thread, as a page of exceptions.</summary>
    /// <exception cref="NoWindowException">One of them can't be loaded on this machine.</exception>
    public static void Load()
    {
        try
        {
            _ = SkiaSharpVersion.Native;
            _ = SDL_GetVersion();
        }
        catch (Exception e) when (e.GetBaseException() is DllNotFoundException missing)
        {
            throw new NoWindowException(missing.Message switch
            {
                var text when text.Contains("libfontconfig") =>
                    "The game needs the system library libfontconfig.so.1, which can't be loaded. Install the package 'fontconfig'.",
                var text when text.Contains("GLIBC_") => "This system is too old for the game, which needs a Linux as new as Ubuntu 22.04 or Debian 12.",
                var text => $"A library of the game can't be loaded. {text}",
            });
        }
    }
}
