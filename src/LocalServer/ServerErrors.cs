namespace LocalServer;

/// <summary>Mistakes of the server itself, not those of its clients. The program logs them, and tests fail by them.</summary>
public sealed class ServerErrors
{
    private const int Kept = 100;

    private readonly List<string> errors = [];

    /// <summary>Raised on the thread on which the error happened.</summary>
    public event Action<string>? Reported;

    /// <summary>Returns the latest errors since the last call, and forgets them.</summary>
    public IReadOnlyList<string> Take()
    {
        lock (errors)
        {
            string[] taken = [.. errors];
            errors.Clear();
            return taken;
        }
    }

    internal void Report(string activity, Exception error)
    {
        var text = $"The server failed at {activity}: {error}";
        lock (errors)
        {
            // What fails in one tick usually fails in the next ones too.
            if (errors.Contains(text))
                return;
            if (errors.Count == Kept)
                errors.RemoveAt(0);
            errors.Add(text);
        }
        Reported?.Invoke(text);
    }
}
