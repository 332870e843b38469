using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Engine;

namespace common;

/// <summary>
/// The body of an operation that has its final name and place, but whose feature comes later. Its callers need no change
/// then, and a search for this class lists what is open.
/// </summary>
public static class NotBuilt
{
    private static readonly PerHost<ConcurrentDictionary<string, bool>> logged = new(() => []);

    /// <summary>Logs the calling operation, once in a run.</summary>
    public static void Yet([CallerMemberName] string operation = "", [CallerFilePath] string file = "")
    {
        var caller = $"{Path.GetFileNameWithoutExtension(file)}.{operation}";
        if (logged.Value.TryAdd(caller, true))
            LoggerController.Write($"{caller} is not built yet.");
    }

    /// <summary>Like <see cref="Yet"/>, for an operation with a result: returns what holds while the feature is missing.</summary>
    public static T YetReturns<T>(T result, [CallerMemberName] string operation = "", [CallerFilePath] string file = "")
    {
        Yet(operation, file);
        return result;
    }
}
