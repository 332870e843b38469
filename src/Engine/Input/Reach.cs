using System.Numerics;

namespace Engine;

/// <summary>What a person can use on the screen as it is now.</summary>
public static class Reach
{
    /// <summary>Where the pointer looks for a node that others cover in part, as parts of its size. The second is the open strip of a card in a fan.</summary>
    private static readonly Vector2[] spots = [new(.5f, .5f), new(.2f, .4f), new(.5f, .1f), new(.5f, .9f), new(.1f, .5f), new(.9f, .5f)];

    extension(Host host)
    {
        /// <summary>True if the node's middle is in the window, and the pointer would hit the node there.</summary>
        public bool CanClick(Node node) => node.IsActive && IsOnCanvas(host, node.Middle) && host.Display.FindTop(node.Middle)?.IsWithin(node) == true;

        /// <summary>All nodes that take a press, click or drag, each with a point at which it is the first to get it.</summary>
        public IEnumerable<(Node Node, Vector2 Point)> FindReachable()
        {
            foreach (var node in host.Root.AllBelow<Component>(onlyActive: true).Where(TakesGestures).Select(component => component.Node).Distinct().ToList())
            {
                foreach (var spot in spots)
                {
                    var point = node.ToCanvas(node.Size * spot);
                    if (IsOnCanvas(host, point) && host.Display.FindTop(point)?.GestureTaker == node)
                    {
                        yield return (node, point);
                        break;
                    }
                }
            }
        }
    }

    extension(Node node)
    {
        /// <summary>This node or the nearest above that takes a press, click or drag.</summary>
        public Node? GestureTaker
        {
            get
            {
                var taker = node;
                while (taker != null && !taker.Components.Any(TakesGestures))
                    taker = taker.Parent;
                return taker;
            }
        }
    }

    private static bool TakesGestures(Component component) => component.IsRunning && component is (IPress or IClick or IDrag) and not Control { CanBeUsed: false };

    private static bool IsOnCanvas(Host host, Vector2 point) => point.X >= 0 && point.Y >= 0 && point.X < host.Root.Size.X && point.Y < host.Root.Size.Y;
}
