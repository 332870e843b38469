using System.Numerics;

namespace Engine;

/// <summary>
/// Items side by side on an arc, like cards held in a hand: each one lies over the one before. Left out are nodes that are
/// switched off or that float.
/// </summary>
[Element]
public sealed class Fan : Container
{
    private const float Degree = MathF.PI / 180;

    private readonly List<Node> items = [];
    private float gap, spread, parting;

    /// <summary>From the middle of one item to the next.</summary>
    public float Gap { get => gap; set { gap = value; Node?.InvalidateLayout(); } }

    /// <summary>Degrees from one item to the next; below 0 the arc hangs, like a hand seen from the other side of a table.</summary>
    public float Spread { get => spread; set { spread = value; Node?.InvalidateLayout(); } }

    /// <summary>
    /// How many items would fit between its two halves, beside the usual gap. Below 0 the inner items lie together in the middle. Whoever switches an
    /// item on or off starts here and goes to 0, so that the others make room or close up instead of jumping.
    /// </summary>
    public float Parting { get => parting; set { parting = value; Node?.InvalidateLayout(); } }

    public override Vector2 Measure(float width) => SizeOf(Node);

    /// <summary>Place and turn of an item, which may also lie between two others.</summary>
    public (Vector2 Position, float Turn) PlaceOf(float index, int count)
    {
        var fromMiddle = index - (count - 1) / 2f;
        var turn = fromMiddle * spread;
        if (spread == 0)
            return (new(fromMiddle * gap, 0), 0);
        var radius = gap / 2 / MathF.Sin(spread / 2 * Degree);
        var (sin, cos) = MathF.SinCos(turn * Degree);
        return (new(radius * sin, radius * (1 - cos)), turn);
    }

    protected internal override void Arrange()
    {
        items.Clear();
        foreach (var child in Node.Children)
        {
            if (child is { Active: true, Floats: false })
                items.Add(child);
        }
        var middle = (items.Count - 1) / 2f;
        for (var i = 0; i < items.Count; i++)
        {
            var fromMiddle = Math.Max(0, Math.Abs(i - middle) + parting / 2);
            (items[i].Position, items[i].Turn) = PlaceOf(middle + Math.Sign(i - middle) * fromMiddle, items.Count);
        }
    }
}
