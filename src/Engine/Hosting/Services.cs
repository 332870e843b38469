namespace Engine;

/// <summary>The host's services, each made when it is first asked for and ended with the host, the youngest first.</summary>
public sealed class Services : IDisposable
{
    private readonly Dictionary<Type, object> known = [];
    private readonly List<IDisposable> toDispose = [];

    public T Get<T>(Func<T> make) where T : class
    {
        if (known.TryGetValue(typeof(T), out var service))
            return (T)service;
        var made = make();
        known.Add(typeof(T), made);
        if (made is IDisposable disposable)
            toDispose.Add(disposable);
        return made;
    }

    /// <summary>Sets a service before its first use, in place of the usual one.</summary>
    public void Set<T>(T service) where T : class
    {
        if (!known.TryAdd(typeof(T), service))
            throw new InvalidOperationException($"{typeof(T).Name} is already in use.");
    }

    public void Dispose()
    {
        for (var i = toDispose.Count - 1; i >= 0; i--)
            toDispose[i].Dispose();
        toDispose.Clear();
    }
}
