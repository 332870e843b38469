using System.Text.RegularExpressions;

namespace cardGames;

/// <summary>An entry of the list of unwanted words. It is searched for as a pattern, but only its plain text is masked.</summary>
internal sealed class ListedWord(string word)
{
    /// <summary>Names come from strangers, and a pattern can take very long on one that was made for it.</summary>
    private static readonly TimeSpan LongestSearch = TimeSpan.FromMilliseconds(100);

    /// <summary>Null if the word is no valid pattern.</summary>
    private readonly Regex? pattern = PatternOf(word);

    public bool IsIn(string text)
    {
        try
        {
            return pattern?.IsMatch(text) ?? IsPlainlyIn(text);
        }
        catch (RegexMatchTimeoutException)
        {
            return IsPlainlyIn(text);
        }
    }

    /// <summary>The other letters keep their case.</summary>
    public string Mask(string text) => text.Replace(word, new('#', word.Length), StringComparison.OrdinalIgnoreCase);

    private bool IsPlainlyIn(string text) => text.Contains(word, StringComparison.OrdinalIgnoreCase);

    private static Regex? PatternOf(string word)
    {
        try
        {
            return new($".*{word}.*", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant, LongestSearch);
        }
        catch (ArgumentException)
        {
            return null;
        }
    }
}
