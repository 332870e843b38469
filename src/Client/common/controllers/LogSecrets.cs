using System.Collections.Immutable;

namespace common;

/// <summary>Texts that let their reader log in as the player. A log shows the first third, enough to tell one from another. Any thread may add and hide.</summary>
public sealed class LogSecrets
{
    private const int ShortestSecret = 9;

    // The longest first, so that one secret within another is not left half open.
    private static readonly Comparer<string> longestFirst = Comparer<string>.Create(static (a, b) =>
        b.Length.CompareTo(a.Length) is var longer and not 0 ? longer : string.CompareOrdinal(a, b));

    private ImmutableSortedSet<string> secrets = ImmutableSortedSet.Create<string>(longestFirst);

    /// <summary>Short texts are no secrets and would tear up every line.</summary>
    public void Add(string? secret)
    {
        if (secret?.Length >= ShortestSecret)
            ImmutableInterlocked.Update(ref secrets, static (known, secret) => known.Add(secret), secret);
    }

    public string Hide(string text)
    {
        foreach (var secret in secrets)
            text = text.Replace(secret, secret[..(secret.Length / 3)] + "…", StringComparison.Ordinal);
        return text;
    }
}
