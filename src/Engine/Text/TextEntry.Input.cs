/*
 * Turns keys, typed and composed text, presses, drags and the wheel into moves and edits of the
 * text. A key goes to Target first and, if it moves no caret, to Command or Write. The layout
 * counts in the shown text and edited in Content, so places pass through FromShown or ToShown on
 * their way between them. Changes to the text run through Edit, while moves end with Show, which
 * brings the caret into view. A composition is only a draft shown at the caret and no part of
 * Content.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

public partial class TextEntry : IKeys, ITextInput, ISelectable, IPress, IDrag, IWheel, IHasCursor
{
    /// <summary>In seconds, from one press to the next. It is longer than for other things, because people aim at words.</summary>
    private const double LongestDoubleClick = .5;

    /// <summary>Clicks that lie farther apart are meant for two places of the text.</summary>
    private const float WidestDoubleClick = 20;

    private int clicks;
    /// <summary>
    /// Makes the first press count as a single one, whatever its time.
    /// </summary>
    private double lastPress = double.NegativeInfinity;
    private Vector2 lastPlace;
    /// <summary>
    /// The caret's place within the composition, from 0 to its length; Follow adds it to the
    /// caret's place in the text.
    /// </summary>
    private int compositionCaret;
    /// <summary>
    /// The x that Up and Down aim for, in the layout's coordinates, or null to start from the
    /// caret. Kept through a row of such keys, it brings the caret back to 200 after a short line
    /// that ends at 80.
    /// </summary>
    private float? column;

    Cursor IHasCursor.Cursor => Node.Reacts ? Cursor.Text : Cursor.Arrow;

    bool ISelectable.CanBeSelected => Node.Reacts;

    SKRect ITextInput.Caret
    {
        get
        {
            // Has to come first, as it can move both caret and scroll. The caret lies in the
            // text's coordinates; less the scroll, it is where the node shows it.
            Prepare();
            return SKRect.Create(caret.Left - scroll.X, caret.Top - scroll.Y, caret.Width, caret.Height);
        }
    }

    void ISelectable.OnSelected()
    {
        if (Host.Input.IsSelectedByKeys)
            SelectAll();
        Show();
    }

    void ISelectable.OnDeselected()
    {
        // An unfinished composition is dropped, not taken over, so Ended reports the text without
        // it.
        Compose("", 0);
        Show();
        Host.Raise(Ended, Content);
    }

    void ITextInput.OnTextTyped(string text)
    {
        // The draft has to go first, or it would stand beside the finished text.
        Compose("", 0);
        Edit(() => edited.Insert(Fit(text)));
    }

    void ITextInput.OnTextComposed(string text, int start, int length)
    {
        // A composition takes the place of the selection, which must be gone before the draft is
        // shown at the caret.
        if (text != "" && edited.HasSelection)
            Edit(() => edited.Delete(edited.Anchor));
        // The caret goes to the end of the marked stretch: start 1 and length 2 give 3. For a
        // password the draft is empty, and Compose clamps the place to 0.
        Compose(IsPassword ? "" : Fit(text), start + length);
    }

    private void Compose(string text, int at)
    {
        if (text == composition && at == compositionCaret)
            return;
        composition = text;
        compositionCaret = Math.Clamp(at, 0, text.Length);
        Change();
        Show();
    }

    bool IKeys.OnKeyDown(KeyPress key)
    {
        // While an input method writes, the keys are its own.
        if (composition != "")
            return true;
        Prepare();
        // AltGr comes as Control and Alt, and writes letters.
        var isCommand = key.IsCommand && !key.Modifiers.HasFlag(Modifiers.Alt);
        if (Target(key.Key, isCommand, key.HasShift) is { } target)
        {
            // Must be read before MoveTo and Show give the caret another x.
            column = key.Key is KeyCode.Up or KeyCode.Down ? column ?? caret.MidX : null;
            edited.MoveTo(target, key.HasShift);
            Show();
            return true;
        }
        // The key moved nothing, so the next Up or Down starts from the caret's own x again.
        column = null;
        return isCommand ? Command(key.Key) : Write(key);
    }

    /// <summary>Where a key brings the caret, or null if it doesn't.</summary>
    private int? Target(KeyCode key, bool isCommand, bool extends)
    {
        var (text, at, line) = (Content, edited.Caret, CaretLine);
        switch (key)
        {
            case KeyCode.Left or KeyCode.Right:
                // True if the key is Left or the text runs from the right, but not both: there
                // Left goes forward and Right goes back.
                var isBack = key == KeyCode.Left != RightToLeft;
                // Without Shift an arrow only gives up the selection and lands on its edge, with
                // no step beyond it.
                if (edited.HasSelection && !extends)
                    return isBack ? edited.Start : edited.End;
                return isCommand
                    ? isBack ? edited.PreviousWord(at) : edited.NextWord(at)
                    : isBack ? PlainText.Previous(text, at) : PlainText.Next(text, at);
            // Up on the first line goes to the start of the text, and Down on the last line to its
            // end. An entry without lines has no target for either key.
            case KeyCode.Up when HasLines:
                return line == 0 ? 0 : OnLine(line - 1);
            case KeyCode.Down when HasLines:
                return line == Layout.Lines.Count - 1 ? text.Length : OnLine(line + 1);
            case KeyCode.Home:
                // Home and End mean the line as it is wrapped on the screen, hence the way back
                // through FromShown; as commands they mean the whole text.
                return isCommand ? 0 : FromShown(Layout.Lines[line].Start);
            case KeyCode.End:
                return isCommand ? text.Length : FromShown(Layout.EndOf(line));
            default:
                return null;
        }
    }

    private int CaretLine => Layout.CaretAt(ToShown(edited.Caret)).Line;

    /// <summary>
    /// Asks at the height of the baseline, which lies within the wanted line.
    /// </summary>
    private int OnLine(int line) => FromShown(Layout.IndexAt(column ?? caret.MidX, Layout.Lines[line].BaseLine));

    /// <summary>
    /// True means that the key is used up. Copying from a password, or with nothing selected,
    /// leaves the clipboard alone but still counts as handled.
    /// </summary>
    private bool Command(KeyCode key)
    {
        switch (key)
        {
            case KeyCode.A:
                SelectAll();
                return true;
            case KeyCode.C or KeyCode.X:
                if (edited.HasSelection && !IsPassword)
                {
                    // The clipboard has to be filled before a cut takes the selection away.
                    Host.Input.Clipboard.Text = edited.Selected;
                    if (key == KeyCode.X)
                        Edit(() => edited.Delete(edited.Anchor));
                }
                return true;
            case KeyCode.V:
                // A code or a name is often copied with the blank or the line's end beside it, which nobody would see here.
                var copied = Host.Input.Clipboard.Text;
                Edit(() => edited.Insert(Fit(HasLines ? copied : copied.Trim())));
                return true;
            case KeyCode.Backspace:
                Edit(() => edited.Delete(edited.PreviousWord(edited.Caret)));
                return true;
            case KeyCode.Delete:
                Edit(() => edited.Delete(edited.NextWord(edited.Caret)));
                return true;
            default:
                return false;
        }
    }

    private bool Write(KeyPress key)
    {
        switch (key.Key)
        {
            case KeyCode.Backspace:
                // Goes back by a whole letter, so accents or the parts of a joined emoji are not
                // left behind.
                Edit(() => edited.Delete(PlainText.Previous(Content, edited.Caret)));
                return true;
            case KeyCode.Delete:
                Edit(() => edited.Delete(PlainText.Next(Content, edited.Caret)));
                return true;
            case KeyCode.Enter when HasLines:
                Edit(() => edited.Insert("\n"));
                return true;
            case KeyCode.Enter:
                // The caret stays, because a text that is refused is there to be changed. But Enter may be meant for a popup that says so.
                if (!key.IsRepeat && Host.Input.CanReach(Node))
                    Host.Raise(Submitted, Content);
                return true;
            default:
                // Letters come as text; nobody else should take their keys for commands.
                return key.Key is KeyCode.Other or KeyCode.Space or >= KeyCode.D0;
        }
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        if (!Node.Reacts)
            return;
        column = null;
        var at = PlaceAt(e);
        CountClicks(e);
        // One press sets the caret, two select a word, and three or more select everything. In a
        // password two already do, as a word's edges would tell something about the hidden text.
        if (clicks == 1)
            edited.MoveTo(at, Host.Input.Modifiers.HasFlag(Modifiers.Shift));
        else if (clicks == 2 && !IsPassword)
            edited.SelectWord(at);
        else
            edited.Select(0, Content.Length);
        Show();
    }

    private void CountClicks(PointerEvent e)
    {
        // Compared with the last press, not the first: presses at 0, 0.4 and 0.8 seconds in one
        // place count 1, 2 and 3, and one at 1.4 begins again at 1.
        var isNext = e.PressTime - lastPress <= LongestDoubleClick && Vector2.Distance(e.Position, lastPlace) < WidestDoubleClick;
        clicks = isNext ? clicks + 1 : 1;
        (lastPress, lastPlace) = (e.PressTime, e.Position);
    }

    void IDrag.OnDrag(PointerEvent e)
    {
        if (!Node.Reacts)
            return;
        // Only the caret's end of the selection moves. Show then scrolls after it when the pointer
        // has left the box.
        edited.MoveTo(PlaceAt(e), extend: true);
        Show();
    }

    void IWheel.OnWheel(PointerEvent e)
    {
        // Read before Prepare, so that a scroll which Prepare itself changes leads to a redraw
        // too.
        var before = scroll.Y;
        Prepare();
        // A text 300 high in a box of 100 scrolls from 0 to 200, and one that fits stays at 0.
        // Show is not called here, because it would pull the view back to the caret.
        scroll.Y = Math.Clamp(scroll.Y + e.Wheel.Y * FontSize * LineSpacing, 0, Math.Max(0, Layout.Height - Layout.Box.Height));
        // At either end nothing moves, and the event is passed on instead of being used up.
        if (scroll.Y == before)
            e.Pass();
        else
            Redraw();
    }

    private int PlaceAt(PointerEvent e)
    {
        // The next line reads scroll before it comes to Layout, so Prepare can't be left to Layout
        // here.
        Prepare();
        var point = Node.FromCanvas(e.Position) + scroll;
        return FromShown(Layout.IndexAt(point.X, point.Y));
    }
}
