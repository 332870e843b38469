using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// A value that the game reaches like a static one but that lives once in each host: a second run in the same process, or
/// a test beside it, begins with a fresh one.
/// </summary>
public sealed class PerHost<T>(Func<T>? first = null)
{
    public T Value
    {
        get => (T)Host.Current.Statics.GetOrAdd(this, static (_, make) => make == null ? default : make(), first)!;
        set => Host.Current.Statics[this] = value;
    }
}

public abstract partial class Host
{
    internal ConcurrentDictionary<object, object?> Statics { get; } = new();
}
