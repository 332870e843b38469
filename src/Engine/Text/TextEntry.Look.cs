/*
 * Sets the entry's text, works out where caret, selection and composition lie, and paints them.
 * Prepare makes a layout when there is none for the present size and then calls Follow, which
 * derives the rectangles and the scroll from it; Show calls Follow alone when a layout is still
 * there. The rectangles are in the layout's coordinates: drawing subtracts the scroll, and finding
 * a place under the pointer adds it. OnUpdate does no more than blink the caret.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

public partial class TextEntry
{
    /// <summary>
    /// In seconds, for the seen and the hidden half alike, so a full turn takes one second.
    /// </summary>
    private const double Blink = .5;
    private const float CaretWidth = 3;

    /// <summary>
    /// Shared by selection, composition lines and caret, so Take has to set the colour before each
    /// change from one to another.
    /// </summary>
    private readonly SKPaint paint = new();
    private readonly List<SKRect> selection = [];

    /// <summary>Lines below what an input method has not finished.</summary>
    private readonly List<SKRect> composed = [];

    /// <summary>
    /// Not null only while the shown text is empty and there is a placeholder; Draw then takes it
    /// in place of Shown.
    /// </summary>
    private TextLayout? hint;
    private Vector2 scroll;
    private SKRect caret;
    private double shownAt;
    private bool isCaretSeen;

    public SKColorF SelectionColor { get; set { field = value; Redraw(); } } = new(.35f, .6f, 1, .5f);

    /// <summary>The text's own colour unless it is set.</summary>
    public SKColorF? CaretColor { get; set { field = value; Redraw(); } }

    /// <summary>
    /// This colour is part of the hint's layout, so a redraw alone would show the old one; the
    /// other two are read while drawing.
    /// </summary>
    public SKColorF? PlaceholderColor { get; set { field = value; Change(); } }

    private bool IsWriting => Host.Input.Selected == Node;

    private TextLayout Layout
    {
        get
        {
            Prepare();
            return Shown!;
        }
    }

    /// <summary>Sets the text anew if something changed, and with it the places of caret and selection.</summary>
    private void Prepare()
    {
        var box = new SKSize(Node.CurrentSize.X, Node.CurrentSize.Y);
        // Only the size is compared, so whatever else alters the look has to drop Shown before it
        // can be seen.
        if (Shown?.Box == box)
            return;
        Shown = new TextLayout(ShownText, EntryStyle, box.Width, box.Height);
        hint = Shown.Text != "" || Placeholder == "" ? null : new TextLayout(Placeholder, HintStyle, box.Width, box.Height);
        Follow();
    }

    /// <summary>
    /// A password shows one dot for each letter, so a letter with accents is one dot though it
    /// takes several characters.
    /// </summary>
    private string ShownText => IsPassword ? new string(Dot, LettersBefore(Content.Length)) : Content.Insert(edited.Caret, composition);

    private int LettersBefore(int index)
    {
        var count = 0;
        for (var at = 0; at < index; at = PlainText.Next(Content, at))
            count++;
        return count;
    }

    /// <summary>
    /// With abcd, the caret at 2 and xyz composed, 3 becomes 6, while 2 stays 2, in front of the
    /// draft.
    /// </summary>
    private int ToShown(int index) => IsPassword ? LettersBefore(index) : index > edited.Caret ? index + composition.Length : index;

    private int FromShown(int index)
    {
        // The way back from ToShown: in the same example 6 becomes 3 again, and 4, which lies
        // inside the draft, becomes the caret's 2.
        if (!IsPassword)
            return index > edited.Caret ? Math.Max(edited.Caret, index - composition.Length) : index;
        // Steps over one letter for each dot. Next stops at the end, so too large an index gives
        // the length of the text.
        var at = 0;
        for (; index > 0; index--)
            at = PlainText.Next(Content, at);
        return at;
    }

    /// <summary>
    /// Literal keeps typed tags as letters. The text is neither shrunk nor cut when it is too long,
    /// because it scrolls instead.
    /// </summary>
    private TextStyle EntryStyle => CompleteStyle with
    {
        Literal = true,
        Ellipsis = false,
        MinSize = 0,
        Wrap = HasLines,
        VerticalAlign = HasLines ? VerticalAlign.Top : VerticalAlign,
    };

    private TextStyle HintStyle => EntryStyle with { Literal = false, Ellipsis = true, Color = PlaceholderColor ?? Color.WithAlpha(Color.Alpha * .5f) };

    protected internal override void OnUpdate()
    {
        // With shownAt at 10 the caret is seen until 10.5 and hidden until 11. A redraw is asked
        // for only when that changes, not in each frame.
        var seen = IsWriting && (Host.Time.Real - shownAt) % (2 * Blink) < Blink;
        if (seen == isCaretSeen)
            return;
        isCaretSeen = seen;
        Redraw();
    }

    /// <summary>The caret can stand just beside the text.</summary>
    protected internal override float Overflow => CaretWidth;

    protected internal override void Draw(Painter painter)
    {
        Prepare();
        var opacity = Tint.Alpha * painter.Opacity;
        var canvas = painter.Canvas;
        canvas.Save();
        // Wider than the node by one caret on both sides, or a caret at the very edge would be cut
        // off.
        canvas.ClipRect(new SKRect(-CaretWidth, 0, Node.CurrentSize.X + CaretWidth, Node.CurrentSize.Y));
        canvas.Translate(-scroll.X, -scroll.Y);
        if (IsWriting)
        {
            // The selection is drawn first so that it lies behind the letters.
            Take(SelectionColor, opacity);
            foreach (var rect in selection)
                canvas.DrawRect(rect, paint);
        }
        (hint ?? Shown!).Draw(canvas, Tint.WithAlpha(opacity));
        Take(CaretColor ?? Color, opacity);
        foreach (var line in composed)
            canvas.DrawRect(line, paint);
        if (isCaretSeen && !edited.HasSelection)
            canvas.DrawRect(caret, paint);
        canvas.Restore();
    }

    /// <summary>
    /// Multiplies the colour's own alpha: a selection of .5 at an opacity of .5 is drawn with .25.
    /// </summary>
    private void Take(SKColorF color, float opacity) => paint.ColorF = color.WithAlpha(color.Alpha * opacity);

    /// <summary>Brings the caret into view, and has it begin to blink anew.</summary>
    private void Show()
    {
        if (!IsCreated)
            return;
        shownAt = Host.Time.Real;
        isCaretSeen = IsWriting;
        // Without a layout there is nothing to measure, and the next Prepare calls Follow itself.
        if (Shown != null)
            Follow();
        Redraw();
    }

    private void Follow()
    {
        var at = Shown!.CaretAt(ToShown(edited.Caret) + compositionCaret);
        // Most of the caret stands before its place: at x 100 it covers 97.6 to 100.6.
        caret = SKRect.Create(at.X - CaretWidth * .8f, at.Top, CaretWidth, at.Height);
        selection.Clear();
        selection.AddRange(Shown.Selection(ToShown(edited.Start), ToShown(edited.End)));
        composed.Clear();
        // ShownText puts the draft at the caret, so this stretch needs no ToShown; without a draft
        // it is empty.
        foreach (var rect in Shown.Selection(edited.Caret, edited.Caret + composition.Length))
            composed.Add(rect with { Top = rect.Bottom - CaretWidth });
        var lines = Shown.Lines;
        scroll = new Vector2(
            Follow(scroll.X, caret.Left, caret.Right, lines.Min(line => line.X), lines.Max(line => line.X + line.Width), Shown.Box.Width),
            Follow(scroll.Y, caret.Top, caret.Bottom, lines[0].Top, lines[^1].Top + lines[^1].Height, Shown.Box.Height));
    }

    /// <summary>The nearest scroll at which a stretch is seen; none when everything is.</summary>
    private static float Follow(float scroll, float from, float to, float first, float last, float room)
    {
        if (last - first <= room)
            return 0;
        // With room for 100, a text from 0 to 300 and the caret at 250 to 253, a scroll of 0
        // becomes 153; going back to 200 leaves it there, and going to 50 makes it 50. The caret
        // is clamped last, so it stays in view even where it stands a little beyond the text's
        // end.
        scroll = Math.Clamp(scroll, Math.Min(0, first), Math.Max(0, last - room));
        return Math.Clamp(scroll, to - room, from);
    }
}
