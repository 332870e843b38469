using System.Diagnostics.CodeAnalysis;

namespace common.comm;

/// <summary>
/// A completion works in three steps: it reads the whole answer with <see cref="TryRead"/>, stores what it has read, and
/// calls whoever waits. So a damaged answer ends like a refusal, and leaves the models as they were.
/// </summary>
public static class Answers
{
    /// <param name="success">What the server said; after a refusal nothing is read.</param>
    /// <param name="read">Makes models of the answer, and must not store any of them.</param>
    /// <returns>False after a refusal, or if <paramref name="read"/> raised an error, which is logged.</returns>
    public static bool TryRead<T>(bool success, Func<T> read, [MaybeNullWhen(false)] out T result)
    {
        result = default;
        if (!success)
            return false;
        try
        {
            result = read();
            return true;
        }
        // Wrong values surface as many kinds of errors: a date out of range, a text that is no number, a list that is too short.
        catch (Exception error)
        {
            LoggerController.Write("The server's answer can't be used: " + error.Message, LoggerController.Module.Comm, LoggerController.LogLevel.Error);
            return false;
        }
    }
}
