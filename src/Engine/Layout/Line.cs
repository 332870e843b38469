using System.Numerics;

namespace Engine;

/// <summary>Where the items of a row or column lie when there is room left over.</summary>
public enum Spread { Start, Center, End, Between }

/// <summary>Items one after another. Those that grow share the room that the others leave.</summary>
public abstract class Line(int along) : ItemContainer
{
    private readonly int across = 1 - along;
    private readonly List<Vector2> sizes = [];
    private float gap;
    private Spread spread;

    /// <summary>Between two items; below 0 they overlap.</summary>
    public float Gap { get => gap; set { gap = value; Rearrange(); } }

    public Spread Spread { get => spread; set { spread = value; Rearrange(); } }

    private protected override Vector2 MeasureItems(float width)
    {
        var items = Items;
        var (length, thickness) = (0f, 0f);
        foreach (var item in items)
        {
            var wish = WishOf(item, width);
            length += wish[along];
            thickness = Math.Max(thickness, wish[across]);
        }
        return Size(length + gap * Math.Max(0, items.Count - 1), thickness);
    }

    private protected override void ArrangeItems(Vector2 corner, Vector2 room)
    {
        var items = Items;
        var left = Distribute(items, room);
        var between = gap;
        if (spread == Spread.Between && items.Count > 1)
            between += left / (items.Count - 1);
        var at = spread switch { Spread.Center => left / 2, Spread.End => left, _ => 0 };
        var largest = Align == Align.Baseline && along == 0 ? items.Select(TextSizeOf).DefaultIfEmpty().Max() : 0;
        for (var i = 0; i < items.Count; i++)
        {
            var size = sizes[i];
            var place = Size(at, Offset(Align, room[across], size[across]));
            if (along == 0 && Host.RightToLeft)
                place.X = room.X - place.X - size.X;
            if (TextSizeOf(items[i]) is var text && text > 0 && text < largest)
                place.Y += (largest - text) * TextLine.CapHeight / 2;
            items[i].Arrange(corner + place, size);
            at += size[along] + between;
        }
    }

    private static float TextSizeOf(Node item) => (item.Visual as Text)?.FontSize ?? 0;

    /// <summary>Finds the size of each item; answers the room that is left.</summary>
    private float Distribute(List<Node> items, Vector2 room)
    {
        sizes.Clear();
        var left = room[along] - gap * Math.Max(0, items.Count - 1);
        var shares = 0f;
        foreach (var item in items)
        {
            var size = item.Grow > 0 ? Vector2.Zero : WishOf(item, room.X);
            shares += item.Grow;
            left -= size[along];
            sizes.Add(size);
        }
        if (left < 0 && along == 0)
            Squeeze(items, left);
        left = Math.Max(0, left);
        for (var i = 0; i < items.Count; i++)
        {
            var item = items[i];
            if (item.Grow > 0)
            {
                var length = left * item.Grow / shares;
                sizes[i] = Size(length, WishOf(item, along == 0 ? length : room.X)[across]);
            }
            var isOwn = along == 0 ? item.HasOwnSize.Height : item.HasOwnSize.Width;
            if (Align == Align.Stretch && !isOwn)
                sizes[i] = Size(sizes[i][along], room[across]);
        }
        return shares > 0 ? 0 : left;
    }

    /// <summary>Takes what is missing from the longest texts, so that a number beside a long name stays whole.</summary>
    private void Squeeze(List<Node> items, float missing)
    {
        bool CanShrink(int i) => !items[i].HasOwnSize.Width && items[i].Grow == 0;
        // Each round brings the longest down to the next, so there is one for each item. With huge lengths, floats lose the rest.
        for (var round = 0; round < items.Count && missing < -.01f; round++)
        {
            var (longest, next, count) = (0f, 0f, 0);
            for (var i = 0; i < items.Count; i++)
            {
                var length = CanShrink(i) ? sizes[i].X : 0;
                if (length > longest)
                    (longest, next, count) = (length, longest, 1);
                else if (length == longest)
                    count++;
                else
                    next = Math.Max(next, length);
            }
            if (longest == 0)
                return;
            var shorter = Math.Max(next, longest + missing / count);
            missing += (longest - shorter) * count;
            for (var i = 0; i < items.Count; i++)
            {
                if (CanShrink(i) && sizes[i].X == longest)
                    sizes[i] = new(shorter, WishOf(items[i], shorter).Y);
            }
        }
    }

    private Vector2 Size(float length, float thickness) => along == 0 ? new(length, thickness) : new(thickness, length);
}

/// <summary>From left to right, in right-to-left languages the other way round.</summary>
public sealed class Row() : Line(0);

/// <summary>From top to bottom.</summary>
public sealed class Column() : Line(1);
