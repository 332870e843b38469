using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>
/// Carries its node from one place of the table to the next, taking on each one's width and angle. Clips move
/// <see cref="Progress"/> instead of coordinates, so that a flight finds its places in a window of any shape.
/// </summary>
[Element]
public sealed class CardFlight : Component
{
    private Node[] stops = [];

    /// <summary>0 is the first stop, 1 the second, and so on.</summary>
    public float Progress
    {
        get;
        set
        {
            field = value;
            if (stops.Length > 1)
                Show();
        }
    }

    public void Route(params Node[] places)
    {
        stops = places;
        Progress = 0;
    }

    private static Vector2 TopEdge(Node node) => node.ToCanvas(new(node.Width, 0)) - node.ToCanvas(Vector2.Zero);

    private static float AngleOf(Vector2 edge) => float.RadiansToDegrees(MathF.Atan2(edge.Y, edge.X));

    private void Show()
    {
        var leg = Math.Clamp((int)Progress, 0, stops.Length - 2);
        var (from, to) = (stops[leg], stops[leg + 1]);
        var part = Progress - leg;
        var parent = Node.Parent!;
        var edge = Vector2.Lerp(TopEdge(from), TopEdge(to), part);
        var parentUnit = parent.ToCanvas(Vector2.UnitX) - parent.ToCanvas(Vector2.Zero);
        Node.CanvasPosition = Vector2.Lerp(from.Middle, to.Middle, part);
        Node.Scale = new(edge.Length() / parentUnit.Length() / Node.Width);
        Node.Turn = AngleOf(edge) - AngleOf(parentUnit);
    }
}
