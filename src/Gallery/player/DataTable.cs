/*
 * Builds a table of text from templates. Show empties the heading row and the scrolled content,
 * then opens a heading per title and a line per array, and Fill turns the values into cells. Nodes
 * aren't reused between calls, so the next page can have other columns.
 */
using Engine;

namespace Gallery.player;

/// <summary>Lines of values below their headings.</summary>
[Element]
public sealed class DataTable : Component
{
    public Node Head { get; set; } = null!;

    /// <summary>Scrolls.</summary>
    public ScrollView Lines { get; set; } = null!;

    /// <summary>A line; every second one has a ground.</summary>
    public Template Line { get; set; } = null!;

    public Template Heading { get; set; } = null!;

    public Template Cell { get; set; } = null!;

    public void Show(string[] headings, IEnumerable<object?[]> lines)
    {
        Clear(Head);
        Fill(Head, Heading, headings);
        Clear(Lines.Content);
        Lines.Position = default;
        var isEven = false;
        foreach (var values in lines)
        {
            var line = Line.Open(Lines.Content);
            // The flag flips before it is used, so the first, third and fifth lines get the
            // ground.
            line.Find("Ground")!.Active = isEven = !isEven;
            Fill(line, Cell, values);
        }
    }

    private static void Fill(Node line, Template cell, object?[] values)
    {
        // A null still opens a cell, with empty text, which keeps later values below their
        // headings.
        foreach (var value in values)
            cell.Open<Text>(line).Content = (value is Enum ? GalleryScene.Words(value.ToString()!) : value?.ToString()) ?? "";
    }

    private static void Clear(Node node)
    {
        // The loop runs over a copy, since destroying a child changes the list it stands in.
        foreach (var child in node.Children.ToArray())
            child.DestroyNow();
    }
}
