/*
 * Tests a text entry the way a player uses it, with keys, typed words, clicks and drags sent
 * through a headless host. The constructor places one entry of 300 by 150 and clicks it so that it
 * receives the keys, then writes its three events into 'told'. Do plays a short script of keys,
 * and Written shows the content with the caret or selection marked, so many tests set the content,
 * run a script and compare one string.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class TextEntryTests : IDisposable
{
    private static readonly Modifiers command = OperatingSystem.IsMacOS() ? Modifiers.Meta : Modifiers.Control;

    private readonly HeadlessHost host = new();
    private readonly TextEntry entry = new() { FontSize = 30 };
    private readonly List<string> told = [];

    public TextEntryTests()
    {
        _ = new Node(host.Scenes.Open("Test", SceneContent.From(_ => { })).Root, "Entry", node =>
        {
            node.Size = new(300, 150);
            node.Add(entry);
        });
        host.Click(entry.Node);
        entry.Changed += text => told.Add(text);
        entry.Ended += text => told.Add($"end {text}");
        entry.Submitted += text => told.Add($"enter {text}");
    }

    public void Dispose() => host.Dispose();

    /// <summary>Presses keys, with ^ for the command key and + for Shift, and types words in quotes.</summary>
    private void Do(string keys)
    {
        // The script is split at blanks, so a typed word writes '_' for a blank. '+^Left' presses
        // Left with both the command key and Shift.
        foreach (var key in keys.Split(' '))
        {
            if (key[0] == '\'')
                host.Type(key.Trim('\'').Replace('_', ' '));
            else
                host.PressKey(Enum.Parse<KeyCode>(key.Trim('^', '+')), (key.Contains('^') ? command : 0) | (key.Contains('+') ? Modifiers.Shift : 0));
        }
    }

    /// <summary>The text with | for the caret or [ ] around the selection.</summary>
    private string Written
    {
        get
        {
            var (start, end) = (entry.Selection.Start.Value, entry.Selection.End.Value);
            // The closing mark goes in first, because a mark at the start would move the end by
            // one.
            return start == end ? entry.Content.Insert(start, "|") : entry.Content.Insert(end, "]").Insert(start, "[");
        }
    }

    private SkiaSharp.SKRect Caret => ((ITextInput)entry).Caret;

    /// <summary>
    /// In '+^Left ^X Home ^V ^V' the word 'two' is cut, which leaves 'one ', and is then pasted
    /// twice in front of it. On an empty text the keys must do nothing.
    /// </summary>
    [Theory]
    [InlineData("one two", "Home 'x' End 'y'", "xone twoy|")]
    [InlineData("one two", "^Left ^Left ^Right 'x'", "one x|two")]
    [InlineData("one two", "Left +Left +Left", "one [tw]o")]
    [InlineData("one two", "^A Left 'x'", "x|one two")]
    [InlineData("one two", "+^Left 'x'", "one x|")]
    [InlineData("one two", "+^Left ^X Home ^V ^V", "twotwo|one ")]
    [InlineData("one two", "^Backspace Backspace Home Delete", "|ne")]
    [InlineData("a👩‍👩‍👧b", "Left Backspace", "a|b")]
    [InlineData("", "Backspace Delete Left Right ^C ^X ^V", "|")]
    public void KeysMoveSelectAndChange(string text, string keys, string expected)
    {
        entry.Content = text;
        // Gives each case the same start, whatever setting the content did to the caret.
        Do("End");
        Do(keys);
        Assert.Equal(expected, Written);
    }

    [Fact]
    public void LinesAreWalkedInTheirColumn()
    {
        entry.HasLines = true;
        entry.Content = "A first line that is broken\n\nlast";
        Do("^Home End");
        // The place after the blank belongs to the next line.
        Assert.Equal("A first line that is| broken\n\nlast", Written);
        // Up on the first line goes to the start of the text, so two steps right set a new column.
        // The first Down reaches 'broken', the second the empty line.
        Do("Up Right Right Down Down");
        Assert.Equal("A first line that is broken\n|\nlast", Written);
        // The empty line has no such column, but it is remembered: Down lands behind 'la', two
        // letters in.
        Do("Down 'x' Enter Home 'y'");
        Assert.Equal("A first line that is broken\n\nlax\ny|st", Written);
    }

    [Fact]
    public void ThePointerPlacesTheCaretAndSelects()
    {
        entry.Content = "one two";
        var left = entry.Node.CanvasBounds.Left;
        // The point just behind the given beginning of the text, found by measuring it in the
        // entry's style; 540 is half the height of the canvas.
        Vector2 After(string part) => new(left + new TextLayout(part, entry.Style).Width, 540);
        host.Run(1);
        host.Click(After("one"));
        Assert.Equal("one| two", Written);
        host.Run(1);
        host.Drag(After("o"), After("one t"));
        Assert.Equal("o[ne t]wo", Written);
        // A second of waiting keeps the next click from counting together with the one before.
        host.Run(1);
        host.Click(After("one t"));
        // After 0.4 seconds the next click still counts as the second and takes the word. A third
        // takes the whole text, and a fourth, elsewhere, sets the caret again.
        host.Run(.4);
        host.Click(After("one t"));
        Assert.Equal("one [two]", Written);
        host.Click(After("one t"));
        Assert.Equal("[one two]", Written);
        host.Click(After("o"));
        Assert.Equal("o|ne two", Written);
    }

    [Fact]
    public void OneLineMovesSoThatTheCaretIsSeen()
    {
        foreach (var align in Enum.GetValues<TextAlign>())
        {
            entry.Align = align;
            entry.Content = "A line that is much longer than the entry is wide, by far";
            foreach (var key in new[] { "End", "^Left", "Home", "^Right" })
            {
                Do(key);
                // The caret is measured from the entry's left edge, so 0 to 300 is what can be
                // seen, with 2 to spare on both sides.
                Assert.InRange(Caret.MidX, -2, 302);
            }
        }
    }

    [Fact]
    public void AnInputMethodWritesWhereTheCaretIs()
    {
        entry.Content = "ab";
        Do("Home Right");
        told.Clear();
        var before = Caret;
        // Composed letters are shown and push the caret along, but they are not yet content and
        // raise no event.
        host.Input.TextComposed("にほん", 0, 3);
        host.Step(.02);
        Assert.True(Caret.Left > before.Left + 60);
        // While a word is being composed these keys must leave the content and its caret alone.
        Do("Backspace Left");
        Assert.Equal(("a|b", 0), (Written, told.Count));
        Do("'日本'");
        Assert.Equal("a日本|b", Written);
        // A composition that ends empty leaves nothing behind, so the typed word remains the only
        // change told.
        host.Input.TextComposed("x", 0, 1);
        host.Input.TextComposed("", 0, 0);
        host.Step(.02);
        Assert.Equal(["a日本b"], told);
    }

    [Fact]
    public void OnlyWhatFitsIsTaken()
    {
        entry.MaxLength = 6;
        // A whole book must not hold the game up either.
        host.Input.Clipboard.Text = "ab\tc\nd👍🏽" + new string('x', 1_000_000);
        // The tab and the line break become blanks, so 'ab c d' fills the six places. The emoji
        // behind it has no room, and neither have the typed letters.
        Do("^V 'e' 'f'");
        Assert.Equal("ab c d|", Written);
        // This emoji takes four chars. Two would need eight of the six allowed, and a letter is
        // not split, so one is left.
        Do("^A '👍🏽👍🏽'");
        Assert.Equal("👍🏽|", Written);
        host.Input.Clipboard.Text = " friend\r\n";
        // The blank in front and the line break behind are dropped before the limit counts;
        // otherwise the word would not fit.
        Do("^A ^V");
        Assert.Equal("friend|", Written);
    }

    [Fact]
    public void APasswordStaysHidden()
    {
        entry.IsPassword = true;
        Do("'i👍🏽l' Left Left 'x'");
        Assert.Equal("ix|👍🏽l", Written);
        // Each visible letter is one dot, the emoji too, so behind 'ix' the caret stands two dots
        // in.
        Assert.Equal(2 * new TextLayout("•", entry.Style).Width, Caret.MidX, 3f);
        host.Input.Clipboard.Text = "before";
        // Cutting must neither change the hidden text nor put it on the clipboard.
        Do("^A ^X");
        Assert.Equal(("[ix👍🏽l]", "before"), (Written, host.Input.Clipboard.Text));
    }

    [Fact]
    public void ChangesAndTheEndAreTold()
    {
        Do("'a' Left 'c' Enter Backspace 'b'");
        // Taking the selection away ends the entry. The 'c' typed afterwards must not reach it.
        host.Input.Select(null);
        Assert.Equal(["a", "ca", "enter ca", "a", "ba", "end ba"], told);
        Do("'c'");
        host.Input.Select(entry.Node);
        // A listener may put the old text back.
        entry.Changed += _ => entry.Content = "ba";
        told.Clear();
        Do("'d'");
        Assert.Equal("ba", entry.Content);
        // Switching the node off ends the writing as well, and the event carries the text that the
        // listener put back.
        entry.Node.Active = false;
        Assert.Equal("end ba", told[^1]);
    }

    [Fact]
    public void LettersAreNoCommandsWhileWriting()
    {
        var keys = 0;
        host.Input.KeyPressed += _ => keys++;
        entry.Content = "a";
        // Control with Alt is how AltGr arrives on Windows, so it must not select the text as
        // Control with A would.
        host.PressKey(KeyCode.A, Modifiers.Control | Modifiers.Alt);
        // These keys stay with the entry and do not reach KeyPressed, though pressing them types
        // nothing here. F5 means nothing to it and passes through.
        Do("M Space");
        Assert.Equal(("|a", 0), (Written, keys));
        Do("F5");
        Assert.Equal(1, keys);
    }
}
