using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The tree in the order in which it is drawn, and, backwards, in which the pointer finds it. Rebuilt only after the tree
/// itself changed; places and looks are read anew for every frame.
/// </summary>
internal sealed partial class Display(Host host)
{
    private enum Kind { Draw, BeginGroup, EndGroup, BeginClip, EndClip }

    /// <param name="Above">Index of the group or clip around this item, or -1.</param>
    private record struct Item(Kind Kind, Node Node, Component Component, int Above)
    {
        /// <summary>For a beginning: how many visuals it holds.</summary>
        public int Visuals;

        /// <summary>For a group: a group within leaves it out, so its opacity must go to each visual.</summary>
        public bool IsLeftOut;
    }

    private readonly record struct Layer(int Order, int Sequence, Node Node, bool Encloses);

    private List<Item> items = [];
    private readonly List<Layer> layers = [];
    private readonly List<DistanceOrder> sorted = [];
    private readonly Stack<(float Opacity, bool HasLayer)> open = new();
    private readonly Painter painter = new();
    private bool stale = true;
    private long drawn;

    /// <summary>Counts whatever can make a frame or the pointer's finds differ from the ones before.</summary>
    public long Changes { get; private set; } = 1;

    /// <summary>True when the next frame can differ from the last one drawn.</summary>
    public bool HasChanged => Changes != drawn;

    public int Builds { get; private set; }

    /// <summary>The tree changed.</summary>
    public void Invalidate()
    {
        stale = true;
        Changes++;
    }

    /// <summary>A node moved or a component looks different, which its place, size or count of redraws shows.</summary>
    public void Moved() => Changes++;

    /// <summary>Draws everything.</summary>
    public void Draw(SKCanvas canvas, float density)
    {
        host.Layout.Settle();
        Settle();
        drawn = Changes;
        DrawAll(canvas, density, isClipped: false);
    }

    private void DrawAll(SKCanvas canvas, float density, bool isClipped)
    {
        painter.Begin(canvas, density);
        var start = canvas.Save();
        DrawItems(canvas, first: 0, last: items.Count - 1, SKMatrix.CreateScale(density, density), isClipped);
        canvas.RestoreToCount(start);
        open.Clear();
        painter.End();
    }

    /// <param name="isClipped">The canvas shows only a part of what is drawn.</param>
    /// <param name="cachedMask">The index of the mask whose cache is being filled.</param>
    private void DrawItems(SKCanvas canvas, int first, int last, in SKMatrix device, bool isClipped, int cachedMask = -1)
    {
        var clips = isClipped ? 1 : 0;
        for (var i = first; i <= last; i++)
        {
            var item = items[i];
            switch (item.Kind)
            {
                case Kind.Draw:
                    SetPlace(canvas, item.Node, device);
                    // Another visual's drawing may have ended this one.
                    if (!item.Component.IsOn || (clips > 0 && IsOutOfSight(canvas, (Visual)item.Component)))
                        break;
                    Draw((Visual)item.Component);
                    break;
                case Kind.BeginGroup:
                    BeginGroup(canvas, i, device);
                    break;
                case Kind.EndGroup:
                    var (opacity, hasLayer) = open.Pop();
                    painter.Opacity = opacity;
                    if (hasLayer)
                        canvas.Restore();
                    break;
                case Kind.BeginClip when i != cachedMask && item.Component is Mask { Cache: { } cache } && TryDrawCached(canvas, cache, i, device, out var end):
                    i = end;
                    break;
                case Kind.BeginClip:
                    clips++;
                    canvas.Save();
                    SetPlace(canvas, item.Node, device);
                    ((Clipper)item.Component).Begin(painter);
                    break;
                case Kind.EndClip:
                    clips--;
                    SetPlace(canvas, item.Node, device);
                    ((Clipper)item.Component).End(painter);
                    canvas.Restore();
                    break;
            }
        }
    }

    private void Draw(Visual visual)
    {
        var opacity = painter.Opacity;
        if (visual.IsPale)
            painter.Opacity *= Visual.PaleOpacity;
        var saves = painter.Canvas.SaveCount;
        try
        {
            visual.Draw(painter);
        }
        catch (Exception e)
        {
            host.Report(e, visual, nameof(Visual.Draw));
            painter.Canvas.RestoreToCount(saves);
        }
        painter.Opacity = opacity;
    }

    private static bool IsOutOfSight(SKCanvas canvas, Visual visual)
    {
        var reach = LikelyOverflow(visual);
        var size = visual.Node.CurrentSize;
        return canvas.QuickReject(new SKRect(-reach, -reach, size.X + reach, size.Y + reach));
    }

    private bool IsOutOfSight(SKCanvas canvas, Node node, in SKMatrix device)
    {
        SetPlace(canvas, node, device);
        return canvas.QuickReject(new SKRect(0, 0, node.CurrentSize.X, node.CurrentSize.Y));
    }

    /// <summary>Long lists show a few of their items. The texts of the others must not be set only to find out how far they reach.</summary>
    private static float LikelyOverflow(Visual visual) => visual is TextVisual text ? text.LikelyOverflow : visual.Overflow;

    private void SetPlace(SKCanvas canvas, Node node, in SKMatrix device)
    {
        painter.Matrix = device.PreConcat(node.CurrentWorld.Seen());
        canvas.SetMatrix(painter.Matrix);
    }

    private void BeginGroup(SKCanvas canvas, int index, in SKMatrix device)
    {
        var item = items[index];
        var group = (Group)item.Component;
        var outer = painter.Opacity;
        if (group.IgnoresGroups)
            painter.Opacity = 1;
        if ((group.IsWhole || group.AppearsWhole) && group.Opacity > 0 && !IsOutOfSight(canvas, item.Node, device))
        {
            if (LacksPictures(index, oldOnesServe: true))
            {
                // The frame that has its last picture must draw all of it, not only that picture.
                if (group.AppearsWhole)
                    group.DrawAgain();
                open.Push((outer, false));
                if (group.StandIn is { } standIn)
                {
                    SetPlace(canvas, standIn.Node, device);
                    Draw(standIn);
                }
                painter.Opacity = 0;
                return;
            }
            if (group.AppearsWhole)
                group.AppearsWhole = false;
        }
        var needsLayer = group.GreyFilter != null || (group.Opacity is > 0 and < 1 && item.Visuals > 1 && !item.IsLeftOut);
        open.Push((outer, needsLayer));
        if (!needsLayer)
        {
            painter.Opacity *= group.Opacity;
            return;
        }
        layerPaint.Color = SKColors.White.WithAlpha((byte)MathF.Round(255 * group.Opacity * painter.Opacity));
        layerPaint.ColorFilter = group.GreyFilter;
        canvas.SetMatrix(device);
        canvas.SaveLayer(BoundsBelow(index), layerPaint);
        painter.Opacity = 1;
    }

    /// <summary>True if a picture of this group or mask is still being drawn. It is asked for here, since nobody draws what is hidden.</summary>
    /// <param name="oldOnesServe">Leaves out those that show their last picture until then.</param>
    private bool LacksPictures(int begin, bool oldOnesServe)
    {
        var lacks = false;
        for (var i = begin + 1; items[i].Component != items[begin].Component; i++)
        {
            if (items[i].Component is not Picture { IsAwaited: true } picture || IsCutOff(i, begin))
                continue;
            picture.Load();
            lacks |= picture.IsAwaited && !(oldOnesServe && picture.HasPrevious);
        }
        return lacks;
    }

    /// <summary>True for what a list has outside of its window: it would be drawn for nobody.</summary>
    /// <param name="begin">Clips from here upwards don't count.</param>
    private bool IsCutOff(int index, int begin)
    {
        var place = PlaceOf(items[index].Node);
        for (var above = items[index].Above; above > begin; above = items[above].Above)
        {
            if (items[above] is { Kind: Kind.BeginClip, Component: not Mask { IsHole: true } } clip && !place.IntersectsWithInclusive(PlaceOf(clip.Node)))
                return true;
        }
        return false;
    }

    private static SKRect PlaceOf(Node node) => node.CurrentWorld.Seen().MapRect(new SKRect(0, 0, node.CurrentSize.X, node.CurrentSize.Y));

    private readonly SKPaint layerPaint = new();

    private SKRect BoundsBelow(int begin)
    {
        var bounds = SKRect.Empty;
        var left = items[begin].Visuals;
        for (var i = begin + 1; left > 0; i++)
        {
            if (items[i].Kind != Kind.Draw)
                continue;
            left--;
            var overflow = ((Visual)items[i].Component).Overflow;
            var size = items[i].Node.CurrentSize;
            var rect = items[i].Node.CurrentWorld.Seen().MapRect(new SKRect(-overflow, -overflow, size.X + overflow, size.Y + overflow));
            bounds = bounds.IsEmpty ? rect : SKRect.Union(bounds, rect);
        }
        bounds.Inflate(1, 1);
        return bounds;
    }

    /// <summary>All touchable nodes at a point of the canvas, the topmost first.</summary>
    public void Find(Vector2 point, List<Node> found)
    {
        found.Clear();
        for (var i = FindBelow(point, int.MaxValue); i >= 0; i = FindBelow(point, i))
            found.Add(items[i].Node);
    }

    public Node? FindTop(Vector2 point) => FindBelow(point, int.MaxValue) is var i and >= 0 ? items[i].Node : null;

    private int FindBelow(Vector2 point, int upper)
    {
        host.Layout.Settle();
        Settle();
        for (var i = Math.Min(upper, items.Count) - 1; i >= 0; i--)
        {
            var item = items[i];
            if (item.Kind == Kind.Draw && ((Visual)item.Component).Touchable && IsReachable(item.Above, point)
                && item.Node.TryFromCanvas(point, out var own) && ((Visual)item.Component).Holds(own))
                return i;
        }
        return -1;
    }

    private bool IsReachable(int above, Vector2 point)
    {
        var groupsCount = true;
        for (; above >= 0; above = items[above].Above)
        {
            if (items[above].Component is Group group)
            {
                if (groupsCount && !group.Blocks)
                    return false;
                groupsCount &= !group.IgnoresGroups;
            }
            else if (!items[above].Node.TryFromCanvas(point, out var own) || !((Clipper)items[above].Component).Shows(own))
            {
                return false;
            }
        }
        return true;
    }

    private void Settle()
    {
        for (var i = 0; i < sorted.Count && !stale; i++)
            stale = !sorted[i].StillSorted();
        if (!stale)
            return;
        stale = false;
        KeepTracedItems();
        Builds++;
        items.Clear();
        sorted.Clear();
        Compose(host.Root);
    }

    /// <summary>Writes a branch whose canvases count only within it.</summary>
    private void Compose(Node top)
    {
        var first = layers.Count;
        layers.Add(new(0, 0, top, false));
        // Branches with a number of their own are found while their surroundings are searched, so the list grows.
        for (var i = first; i < layers.Count; i++)
        {
            if (!layers[i].Encloses)
                Look(layers[i].Node, layers[i].Order, true);
        }
        var end = layers.Count;
        CollectionsMarshal.AsSpan(layers)[first..].Sort(static (a, b) => a.Order.CompareTo(b.Order) is var order and not 0 ? order : a.Sequence.CompareTo(b.Sequence));
        for (var i = first; i < end; i++)
        {
            if (layers[i].Encloses)
                Compose(layers[i].Node);
            else
                Write(layers[i]);
        }
        layers.RemoveRange(first, end - first);
    }

    private void Look(Node node, int order, bool isTop)
    {
        if (!node.IsActive)
            return;
        if (!isTop && CanvasOf(node) is { } own && own.Order != order)
        {
            layers.Add(new(own.Order, layers.Count, node, own.Encloses));
            return;
        }
        for (var i = 0; i < node.Children.Count; i++)
            Look(node.Children[i], order, false);
    }

    private static Canvas? CanvasOf(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Canvas { IsOn: true } canvas)
                return canvas;
        }
        return null;
    }

    private void Write(Layer layer)
    {
        var groups = new List<(Node Node, Group Group)>();
        for (var above = layer.Node.Parent; above != null; above = above.Parent)
        {
            foreach (var component in above.Components)
            {
                if (component is Group { IsOn: true } group)
                    groups.Add((above, group));
            }
        }
        var outer = -1;
        for (var i = groups.Count - 1; i >= 0; i--)
            outer = Begin(Kind.BeginGroup, groups[i].Node, groups[i].Group, outer);
        Write(layer.Node, layer.Order, outer, true);
        for (; outer >= 0; outer = items[outer].Above)
            End(Kind.EndGroup, outer);
    }

    private void Write(Node node, int order, int above, bool isTop = false)
    {
        if (!node.IsActive || (!isTop && CanvasOf(node) is { } own && own.Order != order))
            return;
        var outer = above;
        DistanceOrder? distances = null;
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!component.IsOn)
                continue;
            if (component is Group group)
                above = Begin(Kind.BeginGroup, node, group, above);
            else if (component is Clipper clipper)
                above = Begin(Kind.BeginClip, node, clipper, above);
            else if (component is DistanceOrder byDistance)
                distances = byDistance;
        }
        if (node.Visual is { IsOn: true } visual)
        {
            items.Add(new(Kind.Draw, node, visual, above));
            Count(above);
        }
        if (distances != null)
        {
            sorted.Add(distances);
            foreach (var child in distances.Sorted())
                Write(child, order, above);
        }
        else
        {
            for (var i = 0; i < node.Children.Count; i++)
                Write(node.Children[i], order, above);
        }
        for (; above != outer; above = items[above].Above)
            End(items[above].Kind == Kind.BeginGroup ? Kind.EndGroup : Kind.EndClip, above);
    }

    private int Begin(Kind kind, Node node, Component component, int above)
    {
        items.Add(new(kind, node, component, above));
        if (component is Group { IgnoresGroups: true })
        {
            for (var i = above; i >= 0; i = items[i].Above)
                items[i] = items[i] with { IsLeftOut = true };
        }
        return items.Count - 1;
    }

    private void End(Kind kind, int begin) => items.Add(new(kind, items[begin].Node, items[begin].Component, items[begin].Above));

    private void Count(int above)
    {
        for (; above >= 0; above = items[above].Above)
            items[above] = items[above] with { Visuals = items[above].Visuals + 1 };
    }
}
