/*
 * Classifies characters by a single table of ranges, which is read in both directions: from a
 * character to its type, and from wanted types to all their characters. A range added to the table
 * thus affects both. The ranges don't overlap, so a character has at most one type.
 */
namespace common;

/// <summary>
/// Values are single bits, so that callers can combine them into a filter. All is their sum, 1 + 2
/// + 4 + 8 + 16, and must grow with any new type.
/// </summary>
[Flags]
public enum HebrewCharTypes { None = 0, Letter = 1, Vowel = 2, Biblical = 4, Yiddish = 8, Special = 16, All = 31 }

/// <summary>Which characters are Hebrew, by their places in Unicode.</summary>
public static class HebrewCharsExtensions
{
    // Both ends belong to a range.
    private static readonly (HebrewCharTypes Type, (char First, char Last)[] Ranges)[] Map =
    [
        (HebrewCharTypes.Letter, [('\u05D0', '\u05EA')]),
        (HebrewCharTypes.Vowel,
        [
            ('\u05B0', '\u05B9'), ('\u05BB', '\u05C4'), ('\uFB2A', '\uFB36'), ('\uFB38', '\uFB3C'), ('\uFB3E', '\uFB3E'),
            ('\uFB40', '\uFB41'), ('\uFB43', '\uFB44'), ('\uFB46', '\uFB4E'),
        ]),
        (HebrewCharTypes.Biblical, [('\u0591', '\u05A1'), ('\u05A3', '\u05AF'), ('\uFB1E', '\uFB1E'), ('\uFB4F', '\uFB4F')]),
        (HebrewCharTypes.Yiddish, [('\u05F0', '\u05F2'), ('\uFB1F', '\uFB1F')]),
        (HebrewCharTypes.Special, [('\u05F3', '\u05F4'), ('\uFB20', '\uFB29')]),
    ];

    /// <summary>
    /// None has to be ruled out first: HasFlag is true for a flag of 0, so every character would
    /// otherwise pass.
    /// </summary>
    public static bool IsHebrew(this char ch, HebrewCharTypes charTypes = HebrewCharTypes.All) =>
        GetHebrewCharType(ch) is var type and not HebrewCharTypes.None && charTypes.HasFlag(type);

    /// <summary>
    /// Without a match, FirstOrDefault gives a default tuple, whose type is None because None is 0.
    /// </summary>
    public static HebrewCharTypes GetHebrewCharType(this char ch) =>
        Map.FirstOrDefault(entry => entry.Ranges.Any(range => range.First <= ch && ch <= range.Last)).Type;

    /// <summary>
    /// Lazy, and in the order of the table rather than of the character codes. The + 1 includes the
    /// last character: the letters, 05D0 to 05EA, are 26 apart and make 27.
    /// </summary>
    public static IEnumerable<char> GetHebChars(HebrewCharTypes charTypes = HebrewCharTypes.All) =>
        from entry in Map
        where charTypes.HasFlag(entry.Type)
        from range in entry.Ranges
        from code in Enumerable.Range(range.First, range.Last - range.First + 1)
        select (char)code;
}
