namespace Engine;

/// <summary>Containers whose children or sizes changed. They are arranged when a size is read, at the latest before drawing.</summary>
internal sealed class LayoutQueue(Host host)
{
    private const int RestlessAfter = 100_000;

    private readonly PriorityQueue<Container, int> waiting = new();
    private Container? arranging;

    /// <summary>How many containers were arranged so far.</summary>
    public long Arranged { get; private set; }

    public static IMeasured? MeasuredBy(Node node)
    {
        IMeasured? visual = null;
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!component.Enabled || component is not IMeasured measured)
                continue;
            if (component is Container)
                return measured;
            visual ??= measured;
        }
        return visual;
    }

    /// <summary>Queues the containers that this node's change reaches: its own, and upwards as far as containers follow each other.</summary>
    public void Invalidate(Node node)
    {
        host.Display.Moved();
        Add(node);
        // What a container does to its children is its answer, not a new question to it.
        for (var above = node.Parent; above != null && above != arranging?.Node && Add(above); above = above.Parent) { }
    }

    private bool Add(Node node)
    {
        var found = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not Container container)
                continue;
            found = true;
            if (container == arranging || container.IsWaiting)
                continue;
            container.IsWaiting = true;
            waiting.Enqueue(container, DepthOf(node));
        }
        return found;
    }

    public void Settle()
    {
        if (waiting.Count == 0 || arranging != null)
            return;
        for (var count = 0; waiting.TryDequeue(out var container, out _); count++)
        {
            container.IsWaiting = false;
            if (!container.IsAlive() || !container.Enabled)
                continue;
            if (count == RestlessAfter)
            {
                host.Log.Error($"{container}: the layout does not come to rest. Look for a size that depends on itself.");
                while (waiting.TryDequeue(out var other, out _))
                    other.IsWaiting = false;
                return;
            }
            Arranged++;
            arranging = container;
            host.Guard(container.Arrange, container, nameof(Container.Arrange));
            arranging = null;
        }
    }

    private static int DepthOf(Node node)
    {
        var depth = 0;
        for (var above = node.Parent; above != null; above = above.Parent)
            depth++;
        return depth;
    }
}
