using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>Text as people type it, made safe to draw.</summary>
public static class PlainText
{
    /// <summary>Stands in a line for a picture: has no width of its own and, like a letter, sticks to what it touches, as a coin to its amount.</summary>
    internal const char Picture = '\u2061';

    /// <summary>Keeps its neighbours on one line; has no width.</summary>
    internal const char Joiner = '\u2060';

    /// <summary>
    /// Without what draws as a box or turns the text around it: tabs become blanks, all kinds of line ends become '\n',
    /// other control characters and marks that switch the direction go.
    /// </summary>
    public static string Clean(string text)
    {
        if (!text.AsSpan().ContainsAnyExceptInRange(' ', '~'))
            return text;
        var clean = new StringBuilder(text.Length);
        foreach (var rune in text.Replace("\r\n", "\n").EnumerateRunes())
        {
            if (rune.Value is '\t')
                clean.Append(' ');
            else if (rune.Value is '\n' or '\r' or '\v' or '\f' or 0x85 or 0x2028 or 0x2029)
                clean.Append('\n');
            else if (!Rune.IsControl(rune) && !IsMark(rune.Value))
                clean.Append(rune);
        }
        return clean.ToString();
    }

    /// <summary>Where the letter after <paramref name="index"/> ends; a letter with its accents, or a joined emoji, counts as one.</summary>
    public static int Next(string text, int index) =>
        index >= text.Length ? text.Length : index + StringInfo.GetNextTextElementLength(text, index);

    public static int Previous(string text, int index)
    {
        // Where letters end can only be told from the front; a line's start is always such a place.
        var at = index <= 1 ? 0 : text.LastIndexOf('\n', index - 2) + 1;
        for (int next; (next = Next(text, at)) < index; at = next) ;
        return at;
    }

    /// <summary>Follows a letter that is meant as an emoji.</summary>
    internal const char EmojiMark = '\uFE0F';

    /// <summary>Letters that no font needs to have.</summary>
    internal static bool IsInvisible(int letter) => letter is Picture or Joiner or 0x200D or (>= 0xFE00 and <= 0xFE0F) || letter < ' ';

    private static bool IsMark(int letter) =>
        letter is (>= 0x202A and <= 0x202E) or (>= 0x2060 and <= 0x2069) or 0xFEFF or (>= 0xFFF9 and <= 0xFFFC);
}
