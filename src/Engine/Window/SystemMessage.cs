using System.Text.RegularExpressions;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A message in a window of the system's own, for a program that can't open one.</summary>
public static unsafe partial class SystemMessage
{
    // Some systems don't break lines themselves, and the window gets as wide as the text.
    public static void ShowError(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, Line().Replace(text, "$1\n"), null);

    [GeneratedRegex(@"(.{1,90})(\s+|$)")]
    private static partial Regex Line();
}
