namespace LocalServer;

/// <summary>Remembers answers for clients that did not get them: a request that is sent again must not be carried out again.</summary>
internal sealed class GivenAnswers(Backend backend)
{
    // In seconds. A player can take a while to press "try again". An answer that was sent is kept only briefly: the same request may
    // come as a new one, and if its first try is lost, the second looks like a retry of the old one.
    private const double KeptIfLost = 3600;
    private const double KeptIfSent = 60;

    /// <param name="Until">The server's <see cref="Backend.Uptime"/>.</param>
    private sealed record Given(string Answer, double Until);

    private readonly Dictionary<string, Given> answers = [];
    private double nextSweep;

    public string? Find(string request) => answers.TryGetValue(request, out var given) && given.Until >= backend.Uptime ? given.Answer : null;

    public void Keep(string request, string answer)
    {
        var now = backend.Uptime;
        answers[request] = new(answer, now + KeptIfLost);
        if (now < nextSweep)
            return;
        nextSweep = now + KeptIfSent;
        foreach (var (old, _) in answers.Where(entry => entry.Value.Until < now).ToList())
            answers.Remove(old);
    }

    public void Forget(string request) => answers.Remove(request);

    public void NoteSent(string request)
    {
        if (answers.TryGetValue(request, out var given))
            answers[request] = given with { Until = backend.Uptime + KeptIfSent };
    }
}
