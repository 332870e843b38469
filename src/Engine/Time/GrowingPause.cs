namespace Engine;

/// <summary>The pauses between the tries of a request that must get through in the end.</summary>
public static class GrowingPause
{
    /// <summary>After so many failures, in some six minutes, content is missing rather than lost, and needn't be asked for again.</summary>
    public const int MostForContent = 10;

    private const double LongestSeconds = 60;

    /// <summary>Returns the seconds to wait: none before the first try, then 2, 4, 8 and so on, up to a minute.</summary>
    public static double After(int failures) => failures == 0 ? 0 : Math.Min(LongestSeconds, Math.Pow(2, failures));
}
