using System.Collections.Concurrent;

namespace LocalServer;

/// <summary>Remembers what was answered, for clients that did not hear it: a request that comes again must not be carried out again.</summary>
public sealed class GivenAnswers
{
    // A player can take a while to press "try again". Whoever got the answer asks the same again only as a new request,
    // but can't tell us so, if that one gets lost on its way.
    private static readonly TimeSpan keptIfLost = TimeSpan.FromHours(1);
    private static readonly TimeSpan keptIfSent = TimeSpan.FromMinutes(1);

    private sealed record Given(Lazy<string> Answer)
    {
        public DateTime Until { get; set; } = DateTime.UtcNow + keptIfLost;
    }

    private readonly ConcurrentDictionary<string, Given> answers = new();

    /// <summary>Carries the request out, unless it is the second try of one that has come before.</summary>
    public string Answer(string request, bool isRetry, Func<string> carryOut)
    {
        RemoveOld();
        var given = new Given(new(carryOut));
        given = isRetry ? answers.GetOrAdd(request, given) : answers[request] = given;
        try
        {
            return given.Answer.Value;
        }
        catch
        {
            answers.TryRemove(new(request, given));
            throw;
        }
    }

    public string? Find(string request) => answers.GetValueOrDefault(request)?.Answer.Value;

    /// <summary>For a first try that was turned away: its second must not get what the same request got earlier.</summary>
    public void Forget(string request) => answers.TryRemove(request, out _);

    public void NoteSent(string request)
    {
        if (answers.TryGetValue(request, out var given))
            given.Until = DateTime.UtcNow + keptIfSent;
    }

    private void RemoveOld()
    {
        var now = DateTime.UtcNow;
        foreach (var old in answers.Where(entry => entry.Value.Until < now))
            answers.TryRemove(old);
    }
}
