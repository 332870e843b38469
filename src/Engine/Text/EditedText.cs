namespace Engine;

/// <summary>A text that is being written: caret and selection, and what keys do to them. Places are indices into the text.</summary>
internal sealed class EditedText
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The selection's other end.</summary>
    public int Anchor { get; private set; }

    /// <summary>The most that <see cref="Text"/> may hold; 0 for no limit.</summary>
    public int MaxLength { get; set; }

    public int Start => Math.Min(Caret, Anchor);
    public int End => Math.Max(Caret, Anchor);
    public bool HasSelection => Caret != Anchor;
    public string Selected => Text[Start..End];

    /// <summary>Exchanges the whole text; the caret stays where it was, as far as it can.</summary>
    public void Reset(string text)
    {
        Text = text;
        MoveTo(Math.Min(Caret, text.Length));
    }

    public void MoveTo(int index, bool extend = false)
    {
        Caret = index;
        if (!extend)
            Anchor = index;
    }

    public void Select(int from, int to) => (Anchor, Caret) = (from, to);

    /// <summary>Puts text in place of the selection, as much as there is room for.</summary>
    public void Insert(string text)
    {
        if (MaxLength > 0)
            text = Shorten(text, Math.Max(0, MaxLength - Text.Length + End - Start));
        Text = string.Concat(Text.AsSpan(0, Start), text, Text.AsSpan(End));
        MoveTo(Start + text.Length);
    }

    /// <summary>Takes away the selection or, without one, what lies between the caret and a place.</summary>
    public void Delete(int to)
    {
        if (!HasSelection)
            Anchor = to;
        Text = Text.Remove(Start, End - Start);
        MoveTo(Start);
    }

    public int NextWord(int at)
    {
        while (at < Text.Length && IsOfWord(at))
            at++;
        while (at < Text.Length && !IsOfWord(at))
            at++;
        return at;
    }

    public int PreviousWord(int at)
    {
        while (at > 0 && !IsOfWord(at - 1))
            at--;
        while (at > 0 && IsOfWord(at - 1))
            at--;
        return at;
    }

    public void SelectWord(int at)
    {
        var (from, to) = (at, at);
        while (from > 0 && IsOfWord(from - 1))
            from--;
        while (to < Text.Length && IsOfWord(to))
            to++;
        Select(from, to);
    }

    // Accents and emoji are no letters of their own, but must not be torn apart.
    private bool IsOfWord(int index) => !char.IsWhiteSpace(Text[index]) && !char.IsPunctuation(Text[index]);

    private static string Shorten(string text, int room)
    {
        if (text.Length <= room)
            return text;
        // Counted from the front, because what is pasted can be a whole book.
        var end = 0;
        for (int next; (next = PlainText.Next(text, end)) <= room; end = next) ;
        return text[..end];
    }
}
