using System.Numerics;

namespace Engine;

/// <summary>How items lie across a row or column, or in a grid's cell.</summary>
public enum Align
{
    Start,
    Center,
    End,
    Stretch,

    /// <summary>In the middle, with texts of any size on the base line of the largest.</summary>
    Baseline,
}

/// <summary>
/// What rows, columns and grids share. Items keep the size that they have been given; the sides that nobody gave follow
/// their content. The same holds for the container's own node. Left out are nodes that are switched off, that float, or
/// that hang on the container's edges, like its background.
/// </summary>
[Element]
public abstract class ItemContainer : Container
{
    private readonly List<Node> items = [];
    private Margins padding;
    private Align align = Align.Center;

    public Margins Padding { get => padding; set { padding = value; Rearrange(); } }

    public Align Align { get => align; set { align = value; Rearrange(); } }

    protected void Rearrange() => Node?.InvalidateLayout();

    protected Vector2 Around => new(padding.Left + padding.Right, padding.Top + padding.Bottom);

    /// <summary>The nodes to place, in their order.</summary>
    private protected List<Node> Items
    {
        get
        {
            items.Clear();
            for (var i = 0; i < Node.Children.Count; i++)
            {
                if (Node.Children[i] is { Active: true, Floats: false } child && child.AnchorMin == child.AnchorMax)
                    items.Add(child);
            }
            return items;
        }
    }

    public sealed override Vector2 Measure(float width)
    {
        var own = Node.HasOwnSize;
        var size = SizeOf(Node);
        if (own is { Width: true, Height: true })
            return size;
        var needed = MeasureItems((own.Width ? size.X : width) - Around.X) + Around;
        return new(own.Width ? size.X : needed.X, own.Height ? size.Y : needed.Y);
    }

    protected internal sealed override void Arrange()
    {
        var own = Node.HasOwnSize;
        if (own is not { Width: true, Height: true })
        {
            // Arranged by another container, this node already has the room that it gets.
            var isPlaced = Node.Parent is { } parent && !Node.Floats && LayoutQueue.MeasuredBy(parent) is Container;
            if (!isPlaced)
                Node.Take(Node.Stretch + Measure(float.PositiveInfinity) - SizeOf(Node));
        }
        ArrangeItems(new(padding.Left, padding.Top), Vector2.Max(Vector2.Zero, SizeOf(Node) - Around));
    }

    /// <summary>The room that the items need without the padding.</summary>
    private protected abstract Vector2 MeasureItems(float width);

    private protected abstract void ArrangeItems(Vector2 corner, Vector2 room);

    /// <summary>The size that an item would like to have.</summary>
    private protected static Vector2 WishOf(Node item, float width)
    {
        var own = item.HasOwnSize;
        var size = SizeOf(item);
        if (own is { Width: true, Height: true })
            return size;
        var needed = LayoutQueue.MeasuredBy(item)?.Measure(own.Width ? size.X : width) ?? Vector2.Zero;
        return new(own.Width ? size.X : needed.X, own.Height ? size.Y : needed.Y);
    }

    private protected static float Offset(Align align, float room, float size) => align switch
    {
        Align.Center or Align.Baseline => (room - size) / 2,
        Align.End => room - size,
        _ => 0,
    };
}
