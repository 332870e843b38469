/*
 * Tests how a text is set into lines, and how it is cut, shrunk, ordered and drawn. The tests
 * build a TextLayout from a text, a style based on one of size 30 and, where needed, a width and
 * height, then check its lines, its carets or the place of its pictures. Some render it with Draw,
 * because pictures are recorded and pixels exist only after drawing; Seen then finds the box that
 * the visible pixels fill.
 */
using SkiaSharp;

namespace Engine.Tests;

public class TextLayoutTests
{
    private const string Sentence = "Continue playing until you reach level 20, then come back.";
    private static readonly TextStyle style = new() { Size = 30 };

    [Fact]
    public void LinesBreakBetweenWordsAndFillTheWidth()
    {
        var layout = new TextLayout(Sentence, style, 300);
        var lines = layout.Lines.Select(line => layout.Text[line.Start..line.End]).ToArray();
        // Joined together the lines give the whole sentence, so the blank at a break is kept and
        // belongs to the line above.
        Assert.Equal(Sentence, string.Concat(lines));
        Assert.All(lines[..^1], line => Assert.EndsWith(" ", line));
        Assert.All(layout.Lines, line => Assert.InRange(line.Width, 1, 300));
        for (var i = 1; i < lines.Length; i++)
        {
            var word = lines[i].Split(' ')[0];
            // A line may break only when it must: the line above with the next word added has to
            // be wider than 300.
            Assert.True(new TextLayout(lines[i - 1] + word, style).Width > 300, $"'{word}' had room on the line above.");
        }
        // What was measured without a limit fits into just that.
        var free = new TextLayout(Sentence, style);
        // Guards against rounding, which could wrap a text in a box of exactly its own measured
        // size.
        Assert.Single(new TextLayout(Sentence, style, free.Width, free.Height).Lines);
    }

    /// <summary>
    /// The break after 'want' leaves two lines of similar length. A line break in the text stays a
    /// break, and it belongs to neither of the lines around it.
    /// </summary>
    [Theory]
    [InlineData("Are you sure you want to leave the table?", 560, "Are you sure you want |to leave the table?")]
    [InlineData("Unbreakable as it is\nand so on", 200, "Unbreakable |as it is|and so on")]
    [InlineData("One line", 400, "One line")]
    public void CentredLinesAreAboutEquallyLong(string text, float width, string seen)
    {
        var layout = new TextLayout(text, style with { Align = TextAlign.Center }, width);
        Assert.Equal(seen, string.Join('|', layout.Lines.Select(line => layout.Text[line.Start..line.End])));
        Assert.All(layout.Lines, line =>
        {
            Assert.Equal(width / 2, line.X + line.Width / 2, .1f);
            // The end of a wrapped line is also the start of the next one, so atLineEnd says which
            // of the two places is meant. The two numbers may differ by up to 12.
            Assert.Equal(line.X + line.Width, layout.CaretAt(line.End, atLineEnd: true).X, 12f);
        });
    }

    /// <summary>
    /// The limit may come from the width without wrapping, from the height, or from MaxLines. A
    /// height of 5 is too low for any line, yet one stays and does not count as cut.
    /// </summary>
    [Theory]
    [InlineData("One that is much too long for its box", false, 0, 200, 40, 1)]
    [InlineData("Two lines have room here, but not the third one", true, 0, 200, 75, 2)]
    [InlineData("One\ntwo\nthree", true, 2, 200, 400, 2)]
    [InlineData("One\ntwo\nthree", true, 1, 0, 0, 1)]
    [InlineData("Never without a line", true, 0, 400, 5, 1)]
    public void WhatDoesNotFitIsCut(string text, bool wrap, int maxLines, float width, float height, int lines)
    {
        var box = style with { Wrap = wrap, MaxLines = maxLines };
        var layout = new TextLayout(text, box, width, height);
        Assert.Equal(lines, layout.Lines.Count);
        Assert.Equal(text != "Never without a line", layout.IsCut);
        if (width > 0)
            Assert.All(layout.Lines, line => Assert.InRange(line.Width, 1, width + 1));
        if (layout.IsCut)
        {
            // The sign takes room behind the last letter that is left.
            var last = layout.Lines[^1];
            Assert.True(last.X + last.Width > layout.CaretAt(last.End, atLineEnd: true).X + 5);
        }
        // Without the sign the text is not shortened, so the last line ends where the text does,
        // even in the same box.
        var shown = new TextLayout(text, box with { Ellipsis = false }, width, height);
        Assert.Equal(text.Length, shown.Lines[^1].End);
    }

    [Theory]
    [InlineData("Shrinks to one line", false, 150, 60)]
    [InlineData("Shrinks in both ways until all lines fit", true, 150, 90)]
    [InlineData("Unbreakable", true, 100, 300)]
    public void TextShrinksOnlyAsFarAsItMust(string text, bool wrap, float width, float height)
    {
        var shrinking = style with { MinSize = 8, Wrap = wrap };
        var layout = new TextLayout(text, shrinking, width, height);
        // The upper bound lies just under the base size of 30, so the text must really have
        // shrunk.
        Assert.InRange(layout.Size, 8, 29.9f);
        Assert.False(layout.IsCut);
        Assert.True(layout.Width <= width + .1f && layout.Height <= height + .1f);
        // Half a unit more has to break a limit or need another line, which shows that the size
        // found is close to the largest possible. The height is left open here so that it can be
        // compared.
        var next = new TextLayout(text, style with { Size = layout.Size + .5f, Wrap = wrap, Ellipsis = false }, width);
        Assert.True(next.Width > width || next.Height > height || next.Lines.Count > layout.Lines.Count, "A larger size would have done.");
        // With plenty of room the size stays at the style's 30.
        Assert.Equal(30, new TextLayout(text, shrinking, 2000, 200).Size);
    }

    /// <summary>Capitals stand for Hebrew letters here.</summary>
    [Theory]
    [InlineData("ABC 123", false, "123 CBA")]
    [InlineData("ABC 1<b>2</b>3!", false, "123 CBA!")]
    [InlineData("ann ABC 50% won 12", false, "ann 50% CBA won 12")]
    [InlineData("ABC 12 won", true, "won 12 CBA")]
    public void NumbersStandRightBesideHebrew(string text, bool rightToLeft, string seen)
    {
        // A becomes alef, B the letter after it and so on, while digits, signs and small letters
        // stay as they are. The text is stored in reading order.
        var hebrew = string.Concat(text.Select(letter => char.IsAsciiLetterUpper(letter) ? (char)(letter - 'A' + 'א') : letter));
        var layout = new TextLayout(hebrew, style with { RightToLeft = rightToLeft });
        // Sorts the letters by the middle of their selection boxes, which gives the order seen
        // from left to right. 'ABC 123' comes out as '123 CBA': the Hebrew runs leftwards, but the
        // digits keep their own order.
        var letters = Enumerable.Range(0, layout.Text.Length).OrderBy(i => layout.Selection(i, i + 1).Single().MidX).Select(i => layout.Text[i]);
        Assert.Equal(seen, string.Concat(letters.Select(letter => letter >= 'א' ? (char)(letter - 'א' + 'A') : letter)));
    }

    [Fact]
    public void MiddleIsWhereCapitalsAreSeen()
    {
        foreach (var (text, lines) in new[] { ("HEN", 1), ("HEN\nHEN", 2) })
        {
            using var picture = Draw(new TextLayout(text, style with { Align = TextAlign.Center }, 200, 120), 200, 120);
            var seen = Seen(picture);
            Assert.InRange(seen.MidX, 99, 101);
            Assert.InRange(seen.MidY, 59, 61);
            // One line of capitals is 20 to 24 pixels high, and a second adds a line distance of
            // 39 to 41, so two lines take 59 to 65.
            Assert.InRange(seen.Height, 20 + (lines - 1) * 39, 24 + (lines - 1) * 41);
        }
    }

    [Fact]
    public void APictureStaysWithItsAmount()
    {
        var pictures = new TextPictures();
        var coins = style with { Names = new TextNames { Pictures = pictures } };
        var wide = new TextLayout("Entry <sprite=1>2,500", coins);
        // Ten less than the text needs forces a break. It must fall at the blank, so that the
        // picture moves down with its number.
        var layout = new TextLayout("Entry <sprite=1>2,500", coins, wide.Width - 10);
        Draw(layout, 200, 100).Dispose();
        var (_, place) = Assert.Single(pictures.Drawn);
        Assert.Equal(2, layout.Lines.Count);
        Assert.InRange(place.MidY, layout.Lines[1].BaseLine - 15, layout.Lines[1].BaseLine - 5);
        // The picture counts as one letter, so the caret one step into the line stands just behind
        // it.
        Assert.InRange(layout.CaretAt(layout.Lines[1].Start + 1).X, place.Right, place.Right + 10);
    }

    [Fact]
    public void ALineBeginsAndEndsWithItsPictures()
    {
        var pictures = new TextPictures();
        var coins = style with { Align = TextAlign.Center, Names = new TextNames { Pictures = pictures } };
        // Uses the measured width as the limit, so the line has no room to spare on either side of
        // its pictures.
        var width = new TextLayout("<sprite=1>2,500<sprite=1>", coins).Width;
        var layout = new TextLayout("<sprite=1>2,500<sprite=1>", coins, width);
        Draw(layout, 200, 100).Dispose();
        var line = Assert.Single(layout.Lines);
        Assert.Equal((line.X, line.X + line.Width), (pictures.Drawn[0].Place.Left, pictures.Drawn[1].Place.Right));
    }

    [Fact]
    public void AWrappedLineThatBeginsWithAPictureIsCentredToo()
    {
        var pictures = new TextPictures();
        var coins = style with { Align = TextAlign.Center, Names = new TextNames { Pictures = pictures } };
        var layout = new TextLayout("You will lose <sprite=1>2,500", coins, 200);
        Draw(layout, 200, 100).Dispose();
        Assert.Equal(2, layout.Lines.Count);
        // The picture's left is the free space on one side, and the caret's place is 200 less the
        // space on the other. They add up to 200 only if both are equal.
        Assert.Equal(200, pictures.Drawn[0].Place.Left + layout.CaretAt(layout.Lines[1].End).X, .1f);
    }

    [Fact]
    public void DrawingAllocatesNothingAndTakesTheTint()
    {
        var red = new SKColorF(1, 0, 0);
        TextStyle[] looks =
        [
            style with { Color = red },
            style with { Gradient = new TextGradient(red, red) },
            style with { Color = red, Outline = new TextOutline(red, 2), Shadow = new TextShadow(red, 0, 3) },
            style with { Color = red, Shadow = new TextShadow(new SKColorF(0, 0, 0), 0, 3, 2) },
        ];
        foreach (var look in looks)
        {
            var layout = new TextLayout("Play <s>now</s>", look);
            using var picture = new SKBitmap(100, 40);
            using var canvas = new SKCanvas(picture);
            layout.Draw(canvas, new SKColorF(.5f, 1, 1));
            // The tint halves the red, from 255 to about 128, in the plain colour, the gradient
            // and the outline alike. Faint pixels at the edges are left out.
            Assert.InRange(picture.Pixels.Where(p => p.Alpha > 100).Max(p => p.Red), 120, 135);
            // The first drawing may prepare what is kept; drawing again must allocate nothing,
            // even with another opacity.
            Allocations.None(() => layout.Draw(canvas, new SKColorF(.5f, 1, 1, .5f)));
        }
    }

    [Theory]
    [InlineData("Typed text over more than one line, with a\nline end", false)]
    [InlineData("שלום עולם, מה שלומך היום", true)]
    [InlineData("e\u0301 👩‍👩‍👧 ok ", false)]
    [InlineData("", false)]
    public void TheCaretIsFoundWhereItStands(string text, bool rightToLeft)
    {
        var layout = new TextLayout(text, style with { Literal = true, RightToLeft = rightToLeft }, 200);
        // The loop has no condition of its own, so the place behind the last letter is tested too,
        // and the empty text gets its one round.
        for (var index = 0; ; index = PlainText.Next(text, index))
        {
            var caret = layout.CaretAt(index);
            Assert.Equal(index, layout.IndexAt(caret.X, caret.Top + caret.Height / 2));
            if (index == text.Length)
                break;
        }
        // Points far outside go to the nearest end of the text. For right-to-left text the end
        // lies on the left, so the sides change places.
        Assert.Equal(text.Length, layout.IndexAt(rightToLeft ? -500 : 500, 5000));
        Assert.Equal(0, layout.IndexAt(rightToLeft ? 500 : -500, -5000));
    }

    [Fact]
    public async Task TextsAreSetOnManyThreads()
    {
        string[] texts = ["Plain", "משה 12", "😀 <b>bold</b>", "中文"];
        var expected = texts.Select(text => new TextLayout(text, style).Width).ToArray();
        float[] SetAll() => [.. Enumerable.Range(0, 50).SelectMany(_ => texts).Select(text => new TextLayout(text, style).Width)];
        var work = Enumerable.Range(0, 8).Select(_ => Task.Run(SetAll));
        // Eight tasks set the four texts fifty times each, and their widths must equal, exactly
        // and in order, those measured beforehand on one thread.
        foreach (var widths in await Task.WhenAll(work))
            Assert.Equal(Enumerable.Repeat(expected, 50).SelectMany(w => w), widths);
    }

    /// <summary>
    /// White as the tint leaves the colours as they are. The caller owns the bitmap and has to
    /// dispose it.
    /// </summary>
    private static SKBitmap Draw(TextLayout layout, int width, int height)
    {
        var picture = new SKBitmap(width, height);
        using var canvas = new SKCanvas(picture);
        layout.Draw(canvas, new SKColorF(1, 1, 1));
        return picture;
    }

    private static SKRect Seen(SKBitmap picture)
    {
        var pixels = picture.Pixels;
        // Pixels lie row after row, so the remainder of the index is the column and the quotient
        // the row. With a width of 200, index 405 is column 5 in row 2.
        var seen = Enumerable.Range(0, pixels.Length).Where(i => pixels[i].Alpha > 100).Select(i => (X: i % picture.Width, Y: i / picture.Width)).ToArray();
        // Adding 1 puts the right and bottom edges behind the last pixel, so the width counts it
        // too. Min and Max throw if nothing was drawn.
        return new SKRect(seen.Min(p => p.X), seen.Min(p => p.Y), seen.Max(p => p.X) + 1, seen.Max(p => p.Y) + 1);
    }
}
