using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A message in a window of the system's own, for a program that can't open one.</summary>
public static unsafe class SystemMessage
{
    public static void ShowError(string title, string text) => SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
}
