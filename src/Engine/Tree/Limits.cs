using System.Runtime.CompilerServices;

namespace Engine;

public static class Limits
{
    /// <summary>For a count from a template or a server that decides how much is made: one beyond the limit is logged as an error and cut.</summary>
    public static int Limited(this Component owner, int count, int most, [CallerArgumentExpression(nameof(count))] string name = "")
    {
        if (count > most)
            owner.Host.Log.Error($"{owner}: {name} is {count}; at most {most} are allowed.");
        return Math.Min(count, most);
    }
}
