using SkiaSharp;
using Topten.RichTextKit;

namespace Engine;

/// <summary>Where the caret stands before a letter.</summary>
public readonly record struct Caret(int Index, int Line, float X, float Top, float Height);

/// <summary>What text entry asks of a layout. Places are indices into <see cref="Text"/>.</summary>
public sealed partial class TextLayout
{
    /// <summary>Letters in one direction: for each the edge where it begins, and the edge where the last one ends.</summary>
    private readonly record struct Stretch(int Line, int Start, float[] Edges)
    {
        public int End => Start + Edges.Length - 1;

        public static Stretch Of(PlacedRun placed, int line, float x)
        {
            var run = placed.Run;
            var edges = new List<float>(run.Length + 1);
            for (var i = 0; i < run.Length; i++)
            {
                var edge = x + run.RelativeCodePointXCoords[i];
                edges.Add(edge);
                if (run.CodePoints[i] > char.MaxValue)
                    edges.Add(edge);
            }
            edges.Add(run.Direction == TextDirection.LTR ? x + run.Width : x);
            return new Stretch(line, placed.Start, [.. edges]);
        }
    }

    /// <param name="atLineEnd">Where a line was broken, the same place is its end and the start of the next: which of the two is meant.</param>
    public Caret CaretAt(int index, bool atLineEnd = false)
    {
        var line = LineOf(index, atLineEnd);
        var x = Edge(index, line) ?? Lines[line].X;
        return new Caret(index, line, x, Lines[line].Top, Lines[line].Height);
    }

    /// <summary>The last place on a line. The one after the blank that ends a broken line is on the next.</summary>
    public int EndOf(int line)
    {
        var end = Lines[line].End;
        return LineOf(end, false) == line ? end : PlainText.Previous(Text, end);
    }

    /// <summary>The place between two letters that is nearest to a point.</summary>
    public int IndexAt(float x, float y)
    {
        var line = 0;
        while (line < Lines.Count - 1 && y >= (Lines[line].Top + Lines[line].Height + Lines[line + 1].Top) / 2)
            line++;
        var (best, distance) = (Lines[line].Start, float.MaxValue);
        for (int index = best, end = EndOf(line); ; index = PlainText.Next(Text, index))
        {
            var away = Math.Abs((Edge(index, line) ?? Lines[line].X) - x);
            if (away < distance)
                (best, distance) = (index, away);
            if (index >= end)
                break;
        }
        return best;
    }

    /// <summary>The rectangles behind the letters from one place to another.</summary>
    public IEnumerable<SKRect> Selection(int from, int to)
    {
        foreach (var stretch in stretches)
        {
            var (start, end) = (Math.Max(from, stretch.Start), Math.Min(to, stretch.End));
            if (start >= end)
                continue;
            var (a, b) = (stretch.Edges[start - stretch.Start], stretch.Edges[end - stretch.Start]);
            var line = Lines[stretch.Line];
            yield return new SKRect(Math.Min(a, b), line.Top, Math.Max(a, b), line.Top + line.Height);
        }
    }

    private int LineOf(int index, bool atLineEnd)
    {
        var line = 0;
        while (line < Lines.Count - 1 && (index > Lines[line].End || (index == Lines[line].End && Lines[line + 1].Start == index && !atLineEnd)))
            line++;
        return line;
    }

    /// <summary>Where the letter at an index begins, or else where the one before it ends.</summary>
    private float? Edge(int index, int line)
    {
        float? end = null;
        foreach (var stretch in stretches)
        {
            if (stretch.Line != line || index < stretch.Start || index > stretch.End)
                continue;
            if (index < stretch.End)
                return stretch.Edges[index - stretch.Start];
            end = stretch.Edges[^1];
        }
        return end;
    }
}
