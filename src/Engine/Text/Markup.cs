/*
 * Turns a text with tags into spans that each carry one complete style. Read cleans the text, goes
 * from one angle bracket to the next and asks Meaning what the tag there does; the answer is an
 * action that changes the running style or adds a span, or null. The field current is the style
 * for the next text, and open holds the changes that led to it from plain. Text in front of a tag
 * has to be added before the tag acts, because Add takes the style of the moment.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Reads the tags of a text. Each kind is opened and closed for itself, so that they may overlap or stay open; what is
/// no tag, or names something unknown, stays in the text.
/// </summary>
internal sealed partial class Markup
{
    private readonly SpanStyle plain;
    private readonly List<TextSpan> spans = [];
    /// <summary>
    /// In the order of opening, which is also the order in which Close applies the changes again.
    /// </summary>
    private readonly List<(string Tag, Func<SpanStyle, SpanStyle> Change)> open = [];
    private SpanStyle current;

    private Markup(TextStyle style) => current = plain = new SpanStyle(style);

    private TextNames Names => plain.Text.Names;

    public static List<TextSpan> Read(string text, TextStyle style)
    {
        var markup = new Markup(style);
        // Cleaning comes first and drops U+2060 to U+2069, so a joiner or a picture sign in the
        // spans can only have been put there by this class.
        text = PlainText.Clean(text);
        if (style.Literal)
            markup.Add(text);
        else
            markup.Read(text);
        // One span comes back even when nothing was added, since LineSetter reads the style of the
        // last one.
        return markup.spans.Count > 0 ? markup.spans : [new TextSpan("", markup.plain)];
    }

    private void Read(string text)
    {
        // Where the text begins that is in no span yet. Only a tag that is understood moves it on,
        // so a refused one goes out as plain letters with the next Add.
        var done = 0;
        for (var at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at + 1))
        {
            var tag = Tag().Match(text, at);
            if (!tag.Success || Meaning(tag) is not { } meaning)
                continue;
            Add(text[done..at]);
            meaning();
            done = at + tag.Length;
        }
        Add(text[done..]);
    }

    // <name>, <name=value>, <name key=value> or </name>
    [GeneratedRegex("""\G<(?<end>/)?(?<name>#?\w+)(=(?<value>"[^"]*"|[^\s"<>]+))?(\s+(?<key>\w+)=(?<value2>"[^"]*"|[^\s"<>]+))?\s*>""", RegexOptions.ExplicitCapture)]
    private static partial Regex Tag();

    /// <summary>What the tag does, or null if it is none.</summary>
    private Action? Meaning(Match tag)
    {
        var name = tag.Groups["name"].Value.ToLowerInvariant();
        var value = tag.Groups["value"].Value.Trim('"');
        var value2 = tag.Groups["value2"].Value.Trim('"');
        // An end tag with nothing open still counts as a tag: it vanishes from the text and Close
        // does nothing. br and sprite have no end, so one written for them stays visible.
        if (tag.Groups["end"].Success)
            return IsPaired(name) ? () => Close(name) : null;
        if (name == "br")
            return () => Add("\n");
        if (name == "sprite")
        {
            // The name may follow the equals sign directly or stand behind a key, whatever that
            // key is called; a part that is missing is empty and adds nothing.
            var picture = value + value2;
            return Names.Pictures?.Ratio(picture) is { } ratio ? () => AddPicture(picture, ratio) : null;
        }
        // Here the tag's name is the colour itself: #f00 goes on as color with the value #f00, and
        // so the end tag of color closes it.
        if (name[0] == '#')
            (name, value) = ("color", name);
        return Change(name, value, value2) is { } change ? () => Open(name, change) : null;
    }

    /// <summary>
    /// Must hold the same names as the cases of Change: a kind missing here could be opened, but
    /// its end tag would stay in the text.
    /// </summary>
    private static bool IsPaired(string name) =>
        name is "b" or "i" or "u" or "s" or "color" or "size" or "cspace" or "font" or "material" or "align" or "nobr";

    /// <summary>
    /// Returns a function and not a finished style, because Close runs it again on a style that
    /// lacks the tag just closed. Null means an unknown name or a value that can't be used.
    /// </summary>
    private Func<SpanStyle, SpanStyle>? Change(string name, string value, string value2)
    {
        switch (name)
        {
            case "b":
                // A text that is heavier already keeps its weight: 400 becomes 700, but 900 stays
                // 900.
                return span => span with { Text = span.Text with { Weight = Math.Max(700, span.Text.Weight) } };
            case "i":
                return span => span with { Text = span.Text with { Italic = true } };
            case "u":
                return span => span with { Underlined = true };
            case "s":
                // The key's name is not looked at, only its value. If that is no known colour, the
                // text is struck all the same, with StrikeColor null.
                return FindColor(value2, out var strike)
                    ? span => span with { Struck = true, StrikeColor = strike }
                    : span => span with { Struck = true, StrikeColor = null };
            case "nobr":
                return span => span with { Unbroken = true };
            case "color" when FindColor(value, out var color):
                return span => span with { Text = span.Text with { Color = color, Gradient = null } };
            // Measured from the size of the whole text, not of the tag around it: at size 40, 50%
            // inside another 50% is still 20.
            case "size" when Length(value, plain.Text.Size, plain.Text.Size) is { } size and > 0:
                return Limited(name, value, size, span => span with { Text = span.Text with { Size = size } });
            case "cspace" when Length(value, plain.Text.Size, 0) is { } spacing:
                return Limited(name, value, spacing, span => span with { Text = span.Text with { LetterSpacing = spacing } });
            case "font" when Fonts.Knows(value):
                return span => span with { Text = span.Text with { Font = value } };
            case "material" when Names.Materials.TryGetValue(value, out var material):
                return span => span with { Text = span.Text.With(material) };
            case "align" when Enum.TryParse<TextAlign>(value, ignoreCase: true, out var align):
                return span => span with { Text = span.Text with { Align = align } };
            default:
                return null;
        }
    }

    /// <summary>A tag beyond the limit changes nothing, but still pairs with its end.</summary>
    private Func<SpanStyle, SpanStyle> Limited(string name, string value, float length, Func<SpanStyle, SpanStyle> change)
    {
        if (TextStyle.IsWithinLimit(length))
            return change;
        Names.TagRefused?.Invoke($"<{name}={value}>");
        return span => span;
    }

    /// <summary>
    /// Names that come with the style win over what Colors can read.
    /// </summary>
    private bool FindColor(string name, out SkiaSharp.SKColorF color) => Names.Colors.TryGetValue(name, out color) || Colors.TryParse(name, out color);

    /// <summary>55, +10, -10 (from <paramref name="start"/>), 80% and 1.5em (of the text's size).</summary>
    private static float? Length(string value, float em, float start)
    {
        // With 40 for both em and start, 80% gives 32, 1.5em gives 60, +10 gives 50 and 55px gives
        // 55. A sign means a step from start only without % or em, so -0.1em is -4. An empty value
        // already fails to parse, so the first and last letter read below exist.
        var number = value.TrimEnd('%', 'e', 'm', 'p', 'x');
        if (!float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var length))
            return null;
        return value[^1] == '%' ? length / 100 * em
            : value.EndsWith("em") ? length * em
            : value[0] is '+' or '-' ? start + length
            : length;
    }

    private void Open(string tag, Func<SpanStyle, SpanStyle> change)
    {
        open.Add((tag, change));
        current = change(current);
    }

    private void Close(string tag)
    {
        // The innermost tag of this kind goes, wherever it stands among the others. A change can't
        // be taken back, so the style is built anew from plain: after b, i and the end of b only i
        // is applied, and after the inner of two colours the outer one returns.
        var last = open.FindLastIndex(o => o.Tag == tag);
        if (last < 0)
            return;
        open.RemoveAt(last);
        current = open.Aggregate(plain, (span, o) => o.Change(span));
    }

    private void Add(string text)
    {
        if (text == "")
            return;
        // Blanks become no-break spaces, and other signs after which a line could end get a joiner
        // behind them, so a-b grows from three characters to four. The pattern leaves out line
        // ends, which still break, and surrogates, whose halves must not be parted.
        if (current.Unbroken)
            text = BreakPlace().Replace(text, m => m.Value == " " ? "\u00A0" : m.Value + PlainText.Joiner);
        if (!text.Contains(PlainText.EmojiMark))
            spans.Add(new TextSpan(text, current));
        else
            AddWithEmoji(text);
    }

    // Lines end after blanks, hyphens and the like.
    [GeneratedRegex(@"[^\w\n\p{Cs}]")]
    private static partial Regex BreakPlace();

    /// <summary>Inter has hearts and numbers of its own: where an emoji is meant, it must not be asked.</summary>
    private void AddWithEmoji(string text)
    {
        var emoji = current with { Text = current.Text with { Font = Fonts.Emoji } };
        // Goes by whole letters, because the mark follows its letter and both must land in one
        // span with one font.
        for (int at = 0, next; at < text.Length; at = next)
        {
            next = PlainText.Next(text, at);
            var letter = text[at..next];
            spans.Add(new TextSpan(letter, letter.Contains(PlainText.EmojiMark) ? emoji : current));
        }
    }

    /// <summary>
    /// One character stands for the picture, however long the tag was. The field current stays as
    /// it is, so the text behind goes on without a picture.
    /// </summary>
    private void AddPicture(string name, float ratio) =>
        spans.Add(new TextSpan($"{PlainText.Picture}", current with { Picture = name, PictureRatio = ratio }));
}
