namespace common;

/// <summary>Texts that let their reader log in as the player. A log shows only their beginning.</summary>
public sealed class LogSecrets
{
    private const int Shown = 4;

    // The longest first, so that one secret within another is not left half open.
    private readonly SortedSet<string> secrets = new(Comparer<string>.Create(static (a, b) =>
        b.Length.CompareTo(a.Length) is var longer and not 0 ? longer : string.CompareOrdinal(a, b)));

    /// <summary>Short texts are no secrets and would tear up every line.</summary>
    public void Add(string? secret)
    {
        if (secret?.Length > 2 * Shown)
            secrets.Add(secret);
    }

    public string Hide(string text)
    {
        foreach (var secret in secrets)
            text = text.Replace(secret, secret[..Shown] + "…", StringComparison.Ordinal);
        return text;
    }
}
