namespace Engine;

/// <summary>Every call from the engine into the game passes here: an error is logged, and the step goes on.</summary>
public abstract partial class Host
{
    /// <summary>How often each error has come since the last step without any.</summary>
    private readonly Dictionary<string, int> repeated = [];
    private long stepOfLastError;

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

    /// <summary>What fails in every frame is told the first time, the tenth, the hundredth and so on.</summary>
    internal void Report(Exception error, object? owner, string what)
    {
        var text = $"{(owner == null ? "" : owner + ": ")}{what} failed: {error.Message}";
        int count;
        lock (repeated)
        {
            if (stepOfLastError < Time.Step - 1)
                repeated.Clear();
            stepOfLastError = Time.Step;
            count = repeated[text] = repeated.GetValueOrDefault(text) + 1;
        }
        if (count == 1)
            Log.Error(text, error);
        else if ($"{count}".TrimEnd('0') == "1")
            Log.Error($"{text} ({count} times by now)", error);
    }
}
