namespace Engine;

/// <summary>Draws the children of its node from the farthest to the nearest instead of in their order: the pieces on a board in space.</summary>
[Element]
public sealed class DistanceOrder : Component
{
    private readonly List<(float Distance, int Index, Node Node)> order = [];

    /// <summary>The children as they were sorted last.</summary>
    internal IEnumerable<Node> Sorted()
    {
        order.Clear();
        for (var i = 0; i < Node.Children.Count; i++)
            order.Add((DistanceOf(Node.Children[i]), i, Node.Children[i]));
        order.Sort(static (a, b) => b.Distance.CompareTo(a.Distance) is var d and not 0 ? d : a.Index.CompareTo(b.Index));
        return order.Select(o => o.Node);
    }

    internal bool StillSorted()
    {
        for (var i = 1; i < order.Count; i++)
        {
            if (DistanceOf(order[i - 1].Node) < DistanceOf(order[i].Node))
                return false;
        }
        return true;
    }

    private static float DistanceOf(Node node)
    {
        var m = node.CurrentWorld;
        var middle = node.CurrentSize / 2;
        return m.M14 * middle.X + m.M24 * middle.Y + m.M44;
    }
}
