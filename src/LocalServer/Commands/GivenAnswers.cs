namespace LocalServer;

/// <summary>Remembers answers for clients that did not get them: a request that is sent again must not be carried out again.</summary>
internal sealed class GivenAnswers(TimeProvider time)
{
    // A player can take a while to press "try again". An answer that was sent is kept only briefly: the same request may come
    // as a new one, and if its first try is lost, the second looks like a retry of the old one.
    private static readonly TimeSpan keptIfLost = TimeSpan.FromHours(1);
    private static readonly TimeSpan keptIfSent = TimeSpan.FromMinutes(1);

    private sealed record Given(string Answer, DateTimeOffset Until);

    private readonly Dictionary<string, Given> answers = [];
    private DateTimeOffset nextSweep;

    public string? Find(string request) => answers.TryGetValue(request, out var given) && given.Until >= time.GetUtcNow() ? given.Answer : null;

    public void Keep(string request, string answer)
    {
        var now = time.GetUtcNow();
        answers[request] = new(answer, now + keptIfLost);
        if (now < nextSweep)
            return;
        nextSweep = now + keptIfSent;
        foreach (var (old, _) in answers.Where(entry => entry.Value.Until < now).ToList())
            answers.Remove(old);
    }

    public void Forget(string request) => answers.Remove(request);

    public void NoteSent(string request)
    {
        if (answers.TryGetValue(request, out var given))
            answers[request] = given with { Until = time.GetUtcNow() + keptIfSent };
    }
}
