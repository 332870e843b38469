namespace Engine;

/// <summary>Every call from the engine into the game passes here: an error is logged, and the step goes on.</summary>
public abstract partial class Host
{
    public void Guard(Action call, object? owner, string what)
    {
        using var piece = Frames?.Begin(owner, what);
        try { call(); }
        catch (Exception e) { Report(e, owner, what); }
    }

    /// <summary>Tells each listener in turn; the list is the one from before the first call.</summary>
    public void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(); }
            catch (Exception e) { Report(e, listener.Target, listener.Method.Name); }
        }
    }

    public void Raise<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(value); }
            catch (Exception e) { Report(e, listener.Target, listener.Method.Name); }
        }
    }

    public void Raise<T1, T2>(Action<T1, T2>? listeners, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(first, second); }
            catch (Exception e) { Report(e, listener.Target, listener.Method.Name); }
        }
    }

    internal void Report(Exception error, object? owner, string what) =>
        Log.Error($"{(owner == null ? "" : owner + ": ")}{what} failed: {error.Message}", error);
}
