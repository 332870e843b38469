namespace common;

public static class VersionCode
{
    /// <summary>a.b.c as a × 1,000,000 + b × 1,000 + c; parts that are missing or no numbers count as 0.</summary>
    public static int Of(string version)
    {
        var parts = version.Split('.').Select(part => part.ToIntOrDefault(0)).ToArray();
        int Part(int index) => index < parts.Length ? parts[index] : 0;
        return Part(0) * 1_000_000 + Part(1) * 1_000 + Part(2);
    }
}
