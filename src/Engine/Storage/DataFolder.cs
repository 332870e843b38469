namespace Engine;

/// <summary>Where the program keeps its files for one user: what must stay, and what can be fetched again.</summary>
public sealed record DataFolder(string Data, string Cache)
{
    /// <summary>The places that the system has for this, each with a folder named after the program.</summary>
    public static DataFolder OfUser(string program)
    {
        if (OperatingSystem.IsWindows())
            return new(Path.Combine(Folder(Environment.SpecialFolder.ApplicationData), program),
                Path.Combine(Folder(Environment.SpecialFolder.LocalApplicationData), program, "Cache"));
        string home = Folder(Environment.SpecialFolder.UserProfile);
        return OperatingSystem.IsMacOS()
            ? new(Path.Combine(home, "Library", "Application Support", program), Path.Combine(home, "Library", "Caches", program))
            : OfDesktop(program, home, Environment.GetEnvironmentVariable);
    }

    /// <summary>Both in one folder of the caller's choice.</summary>
    public static DataFolder In(string folder) => new(Path.Combine(folder, "data"), Path.Combine(folder, "cache"));

    internal static DataFolder OfDesktop(string program, string home, Func<string, string?> variable)
    {
        return new(Place("XDG_DATA_HOME", ".local/share"), Place("XDG_CACHE_HOME", ".cache"));

        // The convention wants relative paths in these variables ignored.
        string Place(string name, string usual) =>
            Path.Combine(variable(name) is { } set && Path.IsPathRooted(set) ? set : Path.Combine(home, usual), program);
    }

    private static string Folder(Environment.SpecialFolder folder) =>
        Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
}
