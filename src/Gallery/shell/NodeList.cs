/*
 * Lists the shown scene's node tree, indented by depth, and settles which node the pointer means.
 * OnUpdate gathers the lines anew, then takes the node from the hovered line or, with the pointer
 * over the scene, from At. Point stores it in Pointed, which Outline reads, and BringToSight
 * scrolls the list to a node that was found in the scene.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>The nodes of the shown scene, one on each line, and which of them the pointer means, on the list or in the scene.</summary>
[Element]
public sealed class NodeList : Visual, IMeasured, IPointerMove, IHover
{
    private const float LineHeight = 34;
    private const float Indent = 18;

    private readonly List<(Node Node, int Depth)> lines = [];
    private readonly SKFont font = new(Fonts.Face(Fonts.Standard, 500), 24) { Subpixel = true };
    private readonly SKPaint paint = new() { IsAntialias = true };
    /// <summary>
    /// The line under the pointer, or -1 while the pointer isn't on the list. It may lie beyond the
    /// last line.
    /// </summary>
    private int hovered = -1;

    public NodeList() => AtEnd(() =>
    {
        font.Dispose();
        paint.Dispose();
    });

    public StageView Stage { get; set; } = null!;
    public ScrollView Scroll { get; set; } = null!;
    public SKColorF Ink { get; set; }
    public SKColorF QuietInk { get; set; }
    public SKColorF Mark { get; set; }

    public Node? Pointed { get; private set; }

    Vector2 IMeasured.Measure(float width) => new(0, lines.Count * LineHeight);

    protected override void OnUpdate()
    {
        var count = lines.Count;
        lines.Clear();
        if (Stage.Shown is { } shown)
            Collect(shown.Root, 0);
        // The measured height depends on nothing but the number of lines.
        if (count != lines.Count)
            Node.InvalidateLayout();
        // Nodes can change their names, components and switches.
        if (Stage.Shown is { WantsDrawing: true })
            Redraw();
        // Beyond the last line the default tuple has a null node, so nothing is pointed to.
        if (hovered >= 0)
            Point(lines.ElementAtOrDefault(hovered).Node);
        else if (Stage.IsHovered && At(Stage.Shown!.Input.Pointer.Position) is var node && node != Pointed)
        {
            // The node is null where the pointer meets none; then BringToSight finds no line and
            // leaves the scroll as it is.
            Point(node);
            BringToSight();
        }
    }

    /// <summary>
    /// Outline would otherwise go on marking a node after the list is switched off.
    /// </summary>
    protected override void OnDisabled() => Point(null);

    protected override void Draw(Painter painter)
    {
        var seen = painter.Canvas.LocalClipBounds;
        var last = Math.Min(lines.Count - 1, (int)(seen.Bottom / LineHeight));
        for (var i = Math.Max(0, (int)(seen.Top / LineHeight)); i <= last; i++)
        {
            var (node, depth) = lines[i];
            var (x, y) = (8 + depth * Indent, i * LineHeight);
            if (node == Pointed)
            {
                paint.ColorF = Mark;
                painter.Canvas.DrawRoundRect(0, y, Node.Width, LineHeight, 8, 8, paint);
            }
            paint.ColorF = node.IsActive ? Ink : QuietInk.WithAlpha(.5f);
            painter.Canvas.DrawText(node.Name, x, y + 25, SKTextAlign.Left, font, paint);
            x += font.MeasureText(node.Name) + 12;
            paint.ColorF = QuietInk.WithAlpha(node.IsActive ? 1 : .5f);
            // A component named like its node would only repeat the name.
            var components = node.Components.Select(component => component.GetType().Name).Where(name => name != node.Name);
            painter.Canvas.DrawText(string.Join(", ", components), x, y + 25, SKTextAlign.Left, font, paint);
        }
    }

    void IPointerMove.OnPointerMove(PointerEvent e) => hovered = (int)(Node.FromCanvas(e.Position).Y / LineHeight);

    void IHover.OnPointerExit(PointerEvent e) => hovered = -1;

    private void Point(Node? node)
    {
        if (node == Pointed)
            return;
        Pointed = node;
        Redraw();
    }

    private void BringToSight()
    {
        var room = Scroll.Node.Height;
        var line = lines.FindIndex(line => line.Node == Pointed);
        if (line >= 0 && lines.Count * LineHeight > room)
            Scroll.Position = new(0, Math.Clamp((line * LineHeight - room / 2) / (lines.Count * LineHeight - room), 0, 1));
    }

    private void Collect(Node node, int depth)
    {
        // A parent comes before its children, and At relies on this order.
        lines.Add((node, depth));
        foreach (var child in node.Children)
            Collect(child, depth + 1);
    }

    /// <summary>The smallest node there, also one that can't be touched, but nothing that lies behind what the pointer finds.</summary>
    private Node? At(Vector2 point)
    {
        // From the found node on, the lines hold what is below it or later in the tree. They are
        // reversed because MinBy keeps the first of equals, so of two nodes of one size the later
        // wins. If nothing is found, FindIndex gives -1, Skip leaves out nothing, and the whole
        // tree is searched.
        var found = Stage.Shown!.Input.Find(point).FirstOrDefault();
        return lines.Skip(lines.FindIndex(line => line.Node == found)).Select(line => line.Node).Reverse()
            .Where(node => node is { IsActive: true, Visual: not null }
                && node.FromCanvas(point) is var own && own.X >= 0 && own.Y >= 0 && own.X < node.Width && own.Y < node.Height)
            .MinBy(node => node.Width * node.Height);
    }
}
