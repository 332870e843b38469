using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>SDL answers most calls with "it worked"; nobody may overlook a no.</summary>
internal static class Sdl
{
    public static void Check(SDLBool worked, string what)
    {
        if (!worked)
            throw new InvalidOperationException($"{what} failed: {SDL_GetError()}");
    }

    /// <summary>For what the program can do without.</summary>
    public static bool Try(SDLBool worked, string what, Log log)
    {
        if (!worked)
            log.Warning($"{what} is not possible here: {SDL_GetError()}");
        return worked;
    }
}
