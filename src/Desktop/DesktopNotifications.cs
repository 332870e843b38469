using System.ComponentModel;
using System.Diagnostics;

namespace Desktop;

/// <summary>Shows notifications through the desktop's own service, where the program knows one.</summary>
internal static class DesktopNotifications
{
    public static void Show(string header, string body)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            // The header holds the player's name. As an argument after "--" it can be neither a command nor an option.
            Process.Start("notify-send", ["--app-name=Rummy", "--", header, body]).Dispose();
        }
        catch (Win32Exception)
        {
            // This desktop has no such service. The game has logged the notification already.
        }
    }
}
