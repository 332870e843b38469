namespace Engine;

/// <summary>Finds the size and the lines with which a text fits into a box.</summary>
internal sealed class TextSetter
{
    // Sizes are tried in steps: a glyph drawn in a new size costs.
    private const float SizeStep = .5f;

    // A text gets the width that it was measured with, less what floats lose on the way.
    private const float Slack = .05f;

    private readonly List<TextSpan> spans;
    private readonly List<LineSetter> paragraphs = [];
    private readonly TextStyle style;
    private readonly float width;
    private readonly float height;

    public TextSetter(string text, TextStyle style, float width, float height)
    {
        this.style = style;
        this.width = width > 0 ? width + Slack : float.PositiveInfinity;
        this.height = height > 0 ? height + Slack : float.PositiveInfinity;
        spans = Markup.Read(text, style);
        Text = string.Concat(spans.Select(span => span.Text));
        Scale = 1;
        Set();
        if (style.MinSize > 0 && style.MinSize < style.Size && !Fits)
            Shrink();
        if (style.Ellipsis && MustCut)
            Cut();
        else if (style.Wrap && float.IsFinite(this.width))
            Balance();
    }

    public string Text { get; }
    public List<SetLine> Lines { get; } = [];
    public float Scale { get; private set; }
    public bool IsCut { get; private set; }

    /// <summary>From the first base line down to that of a line.</summary>
    public float Fall(int line)
    {
        var fall = 0f;
        for (var i = 1; i <= line; i++)
            fall += style.LineSpacing * (TextLine.Ascent * Lines[i].Size + TextLine.Descent * Lines[i - 1].Size) / (TextLine.Ascent + TextLine.Descent);
        return fall;
    }

    /// <summary>Height of all lines.</summary>
    public float Height => TextLine.Ascent * Lines[0].Size + Fall(Lines.Count - 1) + TextLine.Descent * Lines[^1].Size;

    private bool Fits => Height <= height && !MustCut && !BreaksWord;

    private bool MustCut => !HasRoom(Lines.Count) || Lines.Exists(line => line.Width > width);

    /// <summary>Room above capitals and below the base line may be missing: a line is cut only when it would be seen outside.</summary>
    private bool HasRoom(int lines) =>
        lines == 1 || ((style.MaxLines == 0 || lines <= style.MaxLines) && TextLine.CapHeight * Lines[0].Size + Fall(lines - 1) <= height);

    private bool BreaksWord => BreaksWordIn(Lines);

    private bool BreaksWordIn(IReadOnlyList<SetLine> lines) => lines.Zip(lines.Skip(1)).Any(pair =>
        pair.First.End == pair.Second.Start && pair.First.End > 0 && IsOfWord(Text[pair.First.End - 1]) && IsOfWord(Text[pair.First.End]));

    // Chinese, Japanese and Korean lines may end after any letter.
    private static bool IsOfWord(char letter) => char.IsLetterOrDigit(letter) && letter < '\u2E80';

    private void Shrink()
    {
        var (low, high) = ((int)MathF.Ceiling(style.MinSize / SizeStep), (int)MathF.Ceiling(style.Size / SizeStep));
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            Set(middle);
            if (Fits)
                low = middle;
            else
                high = middle;
        }
        Set(low);
    }

    private void Set(int steps)
    {
        Scale = steps * SizeStep / style.Size;
        Set();
    }

    private void Set()
    {
        Lines.Clear();
        paragraphs.Clear();
        var start = 0;
        foreach (var paragraph in Paragraphs())
        {
            paragraphs.Add(new LineSetter(paragraph, style, start, style.Wrap ? width : float.PositiveInfinity));
            Lines.AddRange(paragraphs[^1].Lines);
            start += paragraph.Sum(span => span.Text.Length) + 1;
        }
    }

    private IEnumerable<List<TextSpan>> Paragraphs()
    {
        var paragraph = new List<TextSpan>();
        foreach (var span in spans)
        {
            var parts = span.Text.Split('\n');
            for (var i = 0; i < parts.Length; i++)
            {
                if (i > 0)
                {
                    yield return paragraph;
                    paragraph = [];
                }
                paragraph.Add(new TextSpan(parts[i], span.Style.Scaled(Scale)));
            }
        }
        yield return paragraph;
    }

    /// <summary>A centred paragraph gets lines of about the same length; else its last word would often stand alone.</summary>
    private void Balance()
    {
        if (Lines.Count == paragraphs.Count || BreaksWord)
            return;
        Lines.Clear();
        foreach (var paragraph in paragraphs)
            Lines.AddRange(paragraph.Balanced(width, BreaksWordIn));
    }

    private void Cut()
    {
        IsCut = true;
        var room = Lines.Count;
        while (!HasRoom(room))
            room--;
        Lines.Clear();
        foreach (var paragraph in paragraphs)
        {
            var lines = paragraph.Lines.ToList();
            room -= lines.Count;
            var isLast = room < 0 || (room == 0 && paragraph != paragraphs[^1]);
            if (isLast || lines.Exists(line => line.Width > width))
                lines = paragraph.Cut(lines.Count + Math.Min(room, 0), width);
            Lines.AddRange(lines);
            if (isLast)
                break;
        }
    }
}
