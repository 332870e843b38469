using SkiaSharp;
using Topten.RichTextKit;

namespace Engine;

/// <summary>
/// A text set into a box, ready to be measured and drawn. It never changes: make a new one when text, style or box do.
/// A width or height of 0 is no limit: the text is aligned about that edge; without a box it is as large as it needs.
/// </summary>
public sealed partial class TextLayout
{
    private readonly List<Ink> inks = [];
    private readonly List<(string Name, SKRect Place)> pictures = [];
    private readonly List<Stretch> stretches = [];
    private readonly TextStyle style;
    private readonly SKRect bounds;
    private SKPaint? fade;

    public TextLayout(string text, TextStyle style, float width = float.PositiveInfinity, float height = float.PositiveInfinity)
    {
        this.style = style;
        var setter = new TextSetter(text, style, width, height);
        Text = setter.Text;
        Size = style.Size * setter.Scale;
        IsCut = setter.IsCut;
        if (Text != "")
            (Width, Height) = (setter.Lines.Max(line => line.Width), setter.Height);
        Box = new SKSize(float.IsFinite(width) ? width : Width, float.IsFinite(height) ? height : Height);
        Lines = Arrange(setter);
        for (var i = 0; i < Lines.Count; i++)
        {
            foreach (var run in setter.Lines[i].Runs)
                Add(run, i);
        }
        foreach (var ink in inks)
            ink.Finish();
        bounds = Bounds();
        Overflow = Math.Max(Math.Max(-bounds.Left, bounds.Right - Box.Width), Math.Max(-bounds.Top, bounds.Bottom - Box.Height));
    }

    /// <summary>What is shown, without tags and with line ends as '\n'.</summary>
    public string Text { get; }

    /// <summary>The text size that was used, which is smaller than the style's if the text had to shrink.</summary>
    public float Size { get; }

    /// <summary>What the text was set into; without limits it is as large as the text.</summary>
    public SKSize Box { get; }

    public float Width { get; }
    public float Height { get; }

    /// <summary>Whether "…" stands for a part of the text.</summary>
    public bool IsCut { get; }

    public IReadOnlyList<TextLine> Lines { get; }

    /// <summary>How far outline, shadow and lines without room reach beyond the box.</summary>
    public float Overflow { get; }

    /// <summary>Draws the text with its box at (0, 0). Allocates nothing while the tint stays the same.</summary>
    public void Draw(SKCanvas canvas, SKColorF tint)
    {
        if (tint.Alpha < 1 && inks.Exists(ink => ink.HasOutline))
            DrawFaded(canvas, tint);
        else
            DrawInks(canvas, tint);
        foreach (var (name, place) in pictures)
            style.Names.Pictures!.Draw(canvas, name, place, tint);
    }

    /// <summary>
    /// Frees the pictures of soft shadows until the text is drawn again. They are large, and the garbage collector, which
    /// doesn't see that, lets those of a running counter pile up.
    /// </summary>
    internal void Release()
    {
        foreach (var ink in inks)
            ink.Release();
    }

    /// <summary>As one picture, or the outline would shine through its letters.</summary>
    private void DrawFaded(SKCanvas canvas, SKColorF tint)
    {
        fade ??= new SKPaint();
        fade.ColorF = new SKColorF(1, 1, 1, tint.Alpha);
        canvas.SaveLayer(bounds, fade);
        DrawInks(canvas, tint.WithAlpha(1));
        canvas.Restore();
    }

    private void DrawInks(SKCanvas canvas, SKColorF tint)
    {
        // Upper edge of the first line's capitals.
        var top = Lines[0].BaseLine - TextLine.CapHeight * Lines[0].Size;
        foreach (var ink in inks)
            ink.DrawShadow(canvas, tint);
        foreach (var ink in inks)
            ink.DrawOutline(canvas, tint);
        foreach (var ink in inks)
            ink.DrawLetters(canvas, tint, top, Lines[^1].BaseLine);
    }

    private TextLine[] Arrange(TextSetter setter)
    {
        var lines = setter.Lines;
        var fall = setter.Fall(lines.Count - 1);
        var baseLine = style.VerticalAlign switch
        {
            VerticalAlign.Top => TextLine.Ascent * lines[0].Size,
            VerticalAlign.Bottom => Box.Height - TextLine.Descent * lines[^1].Size - fall,
            _ => (Box.Height - fall + TextLine.CapHeight * lines[0].Size) / 2,
        };
        var arranged = new TextLine[lines.Count];
        for (var i = 0; i < arranged.Length; i++)
        {
            var line = lines[i];
            var x = line.Align switch
            {
                TextAlign.Left => 0,
                TextAlign.Right => Box.Width - line.Width,
                _ => (Box.Width - line.Width) / 2,
            };
            arranged[i] = new TextLine(line.Start, line.End, x, line.Width, baseLine + setter.Fall(i), line.Size);
        }
        return arranged;
    }

    private SKRect Bounds()
    {
        var all = SKRect.Empty;
        foreach (var line in Lines)
        {
            var rect = SKRect.Create(line.X, line.Top, line.Width, line.Height);
            all = all.IsEmpty ? rect : SKRect.Union(all, rect);
        }
        var reach = inks.Count == 0 ? 0 : inks.Max(ink => ink.Reach);
        all.Inflate(reach, reach);
        return all;
    }

    private void Add(PlacedRun placed, int index)
    {
        var line = Lines[index];
        var (run, style, x) = (placed.Run, placed.Style, line.X + placed.X);
        if (run.RunKind != FontRunKind.Ellipsis)
            stretches.Add(Stretch.Of(placed, index, x));
        if (style.Picture != null)
        {
            pictures.Add((style.Picture, PicturePlace(style, x, line.BaseLine)));
            return;
        }
        if (placed.IsBlank)
            return;
        var ink = inks.Find(ink => ink.Fits(style.Text));
        if (ink == null)
            inks.Add(ink = new Ink(style.Text));
        AddLetters(ink, placed, x, line.BaseLine);
        var (size, thick) = (style.Text.Size, style.Text.Size * .068f);
        if (style.Underlined)
            ink.AddBar(SKRect.Create(x, line.BaseLine + .13f * size, run.Width, thick), null);
        if (style.Struck)
            ink.AddBar(SKRect.Create(x, line.BaseLine - .33f * size - thick / 2, run.Width, thick), style.StrikeColor);
    }

    private static void AddLetters(Ink ink, PlacedRun placed, float x, float baseLine)
    {
        var run = placed.Run;
        using var font = Face(run.Typeface, placed.Style.Text);
        var glyphs = new ushort[run.Glyphs.Length];
        var places = new SKPoint[glyphs.Length];
        var count = 0;
        var (dx, dy) = (x - run.XCoord, baseLine - run.Line.YCoord - run.Line.BaseLine);
        for (var i = 0; i < glyphs.Length; i++)
        {
            // What no font on this machine has leaves a gap: better than a striped box.
            if (run.Glyphs[i] == 0)
                continue;
            glyphs[count] = run.Glyphs[i];
            places[count++] = run.GlyphPositions[i] + new SKSize(dx, dy);
        }
        if (count > 0)
            ink.Add(glyphs.AsSpan(0, count), font, places.AsSpan(0, count));
    }

    private static SKFont Face(SKTypeface face, TextStyle style) => new(face, style.Size)
    {
        Subpixel = true,
        LinearMetrics = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
        SkewX = style.Italic && face.FontSlant == SKFontStyleSlant.Upright ? -.2f : 0,
    };

    /// <summary>A picture stands at the middle of the capitals.</summary>
    private static SKRect PicturePlace(SpanStyle style, float x, float baseLine)
    {
        var size = style.Text.Size;
        var height = size * SpanStyle.PictureHeight;
        return SKRect.Create(x + style.RoomBefore, baseLine - (TextLine.CapHeight * size + height) / 2, height * style.PictureRatio, height);
    }
}
