namespace Engine;

/// <summary>Paths that come from servers and archives. They may only lead downwards from where they start.</summary>
public static class PathBelow
{
    /// <summary>True for what is absolute, climbs up, or names a drive or device; also as another system would read it.</summary>
    public static bool Leaves(string path) =>
        path.Length == 0 || path[0] is '/' or '\\' || path.Contains(':') || path.Any(char.IsControl) || path.Split('/', '\\').Any(Climbs);

    /// <summary>The web address of <paramref name="path"/>, which may carry a query, below <paramref name="baseAddress"/>.</summary>
    /// <exception cref="UriFormatException">The path leads elsewhere.</exception>
    public static string Address(string baseAddress, string path)
    {
        string down = path.TrimStart('/');
        int query = down.IndexOf('?');
        if (Leaves(Uri.UnescapeDataString(query < 0 ? down : down[..query])))
            throw new UriFormatException($"The path '{path}' doesn't stay below {baseAddress}.");
        return baseAddress.TrimEnd('/') + "/" + down;
    }

    // Windows drops dots and spaces at the end of a name, so that ".. " is "..".
    private static bool Climbs(string name) => name.Length > 1 && name.Trim('.', ' ').Length == 0;
}
