using System.Text;
using Topten.RichTextKit;

namespace Engine;

/// <summary>A run of letters with its place in the line: one face, one style, one direction.</summary>
/// <param name="Start">Where it begins in the whole text.</param>
internal readonly record struct PlacedRun(FontRun Run, int Start, float X)
{
    public SpanStyle Style => (SpanStyle)Run.Style;
    public bool IsBlank => Run.RunKind == FontRunKind.TrailingWhitespace;
}

/// <summary>The runs of one line from left to right, from 0 on.</summary>
internal sealed record SetLine(List<PlacedRun> Runs, int Start, int End, float Width, float Size, TextAlign Align);

/// <summary>Breaks one paragraph into lines.</summary>
internal sealed class LineSetter
{
    private readonly TextBlock block;
    private readonly TextStyle style;
    private readonly int start;
    private readonly SpanStyle last;

    /// <param name="spans">The paragraph, without a line end; one span at least.</param>
    /// <param name="start">Where it begins in the whole text.</param>
    public LineSetter(List<TextSpan> spans, TextStyle style, int start, float width)
    {
        this.style = style;
        this.start = start;
        last = spans[^1].Style;
        block = new TextBlock
        {
            FontMapper = SpanFaces.Instance,
            BaseDirection = style.RightToLeft ? TextDirection.RTL : TextDirection.LTR,
            Alignment = TextAlignment.Left,
            MaxWidth = Limit(width),
        };
        var (first, end) = (spans.FindIndex(HasText), spans.FindLastIndex(HasText));
        foreach (var (i, span) in spans.Index())
            block.AddText(span.Text, span.Style.Picture == null ? span.Style : Trimmed(span.Style, isFirst: i == first, isLast: i == end));
    }

    public IEnumerable<SetLine> Lines => block.Length > 0 ? block.Lines.Select(Place) : [new SetLine([], start, start, 0, last.Text.Size, last.Text.Align)];

    /// <summary>Ends the paragraph after so many lines with "…", whether it goes on or not.</summary>
    public List<SetLine> Cut(int lines, float width)
    {
        // The library adds the sign only when text is left over.
        block.AddText("\n…", last);
        block.MaxWidth = Limit(width);
        block.MaxLines = lines;
        return [.. Lines];
    }

    /// <summary>The lines within the least width that makes no more of them. Only centred ones change.</summary>
    /// <param name="isBad">Tells which lines must not come of it.</param>
    public List<SetLine> Balanced(float width, Predicate<List<SetLine>> isBad)
    {
        List<SetLine> lines = [.. Lines];
        if (lines.Count < 2 || lines[0].Align != TextAlign.Center)
            return lines;
        var (count, low, high) = (lines.Count, 0f, width);
        while (high - low > width / 64)
        {
            var middle = (low + high) / 2;
            lines = Within(middle);
            if (lines.Count > count || isBad(lines))
                low = middle;
            else
                high = middle;
        }
        // The library uses the runs of a line again for the next ones.
        return Within(high);
    }

    private List<SetLine> Within(float width)
    {
        block.MaxWidth = width;
        return [.. Lines];
    }

    private static bool HasText(TextSpan span) => span.Text.Length > 0;

    /// <summary>Where nothing stands beside a picture, room for it would move centred text.</summary>
    private static SpanStyle Trimmed(SpanStyle style, bool isFirst, bool isLast) => style with
    {
        GapBefore = isFirst ? 0 : style.GapBefore,
        GapAfter = isLast ? 0 : style.GapAfter,
    };

    private static float? Limit(float width) => float.IsFinite(width) ? width : null;

    private SetLine Place(Topten.RichTextKit.TextLine line)
    {
        var runs = InOrder(line.Runs);
        var placed = new List<PlacedRun>(runs.Length);
        float x = 0, width = 0, size = 0;
        var align = ((SpanStyle)line.Runs[0].Style).Text.Align;
        // Blanks at the end hang out of the line: on the left if it is read from the right.
        if (style.RightToLeft)
            x = -runs.Where(IsBlank).Sum(run => run.Width);
        if (align == TextAlign.Center)
            x -= OuterRoom(runs);
        foreach (var run in runs)
        {
            placed.Add(new PlacedRun(run, start + At(run.Start), x));
            x += run.Width;
            width += IsBlank(run) ? 0 : run.Width;
            size = Math.Max(size, run.Style.FontSize);
        }
        // Letter spacing belongs between letters: behind the last one it would move centred text.
        width -= width > 0 ? last.Text.LetterSpacing : 0;
        return new SetLine(placed, start + At(line.Start), start + At(line.End), width, size, align);
    }

    /// <summary>How far the room of pictures beside a line break would move the line's middle to the right.</summary>
    private static float OuterRoom(FontRun[] runs)
    {
        var first = Array.Find(runs, run => !IsBlank(run)) ?? runs[0];
        var last = Array.FindLast(runs, run => !IsBlank(run)) ?? runs[^1];
        return (((SpanStyle)first.Style).RoomBefore - ((SpanStyle)last.Style).RoomAfter) / 2;
    }

    private static bool IsBlank(FontRun run) => run.RunKind == FontRunKind.TrailingWhitespace;

    private int At(int codePoint) => block.CodePointToCharacterIndex(codePoint);

    /// <summary>The library puts numbers beside Hebrew in the wrong place; so the runs are turned round here, as Unicode has it.</summary>
    private FontRun[] InOrder(IReadOnlyList<FontRun> line)
    {
        var runs = line.ToArray();
        if (!style.RightToLeft && runs.All(run => run.Direction == TextDirection.LTR))
            return runs;
        var levels = new int[runs.Length];
        for (var i = 0; i < runs.Length; i++)
        {
            levels[i] = runs[i].Direction == TextDirection.RTL ? 1
                : style.RightToLeft || (i > 0 && levels[i - 1] > 0 && IsNumber(runs[i])) ? 2
                : 0;
        }
        for (var level = 2; level > 0; level--)
        {
            for (int i = 0, end; i < runs.Length; i = end + 1)
            {
                for (end = i; end < runs.Length && levels[end] >= level; end++) ;
                Array.Reverse(runs, i, end - i);
                Array.Reverse(levels, i, end - i);
            }
        }
        return runs;
    }

    private static bool IsNumber(FontRun run)
    {
        if (run.RunKind == FontRunKind.Ellipsis)
            return false;
        var digits = false;
        for (var i = 0; i < run.CodePoints.Length; i++)
        {
            var letter = run.CodePoints[i];
            if (Rune.IsValid(letter) && Rune.IsLetter(new Rune(letter)))
                return false;
            digits |= letter is >= '0' and <= '9';
        }
        return digits;
    }
}
