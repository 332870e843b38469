using System.Collections.Immutable;

namespace common;

/// <summary>Texts that let their reader log in as the player. A log shows only their beginning. Any thread may add and hide.</summary>
public sealed class LogSecrets
{
    private const int Shown = 4;

    // The longest first, so that one secret within another is not left half open.
    private static readonly Comparer<string> longestFirst = Comparer<string>.Create(static (a, b) =>
        b.Length.CompareTo(a.Length) is var longer and not 0 ? longer : string.CompareOrdinal(a, b));

    private ImmutableSortedSet<string> secrets = ImmutableSortedSet.Create<string>(longestFirst);

    /// <summary>Short texts are no secrets and would tear up every line.</summary>
    public void Add(string? secret)
    {
        if (secret?.Length > 2 * Shown)
            ImmutableInterlocked.Update(ref secrets, static (known, secret) => known.Add(secret), secret);
    }

    public string Hide(string text)
    {
        foreach (var secret in secrets)
            text = text.Replace(secret, secret[..Shown] + "…", StringComparison.Ordinal);
        return text;
    }
}
