using System.Numerics;

namespace Engine;

/// <summary>
/// What the player saw around his last click. For half a second after it, what has only appeared there since then gets no press: it lies under the second
/// click of a double click, and nobody can have meant it yet.
/// </summary>
internal sealed class LastClick(Host host)
{
    private const double Seconds = .5;

    /// <summary>Units between the places that are looked at. What takes presses is larger.</summary>
    private const int Spacing = 20;

    /// <summary>How many places there are from the click to each side.</summary>
    private const int Steps = 2;

    private const int PlacesInRow = 2 * Steps + 1;

    private readonly Node?[] seen = new Node?[PlacesInRow * PlacesInRow];
    private Vector2 place;

    /// <summary>What was clicked, or the hand that it belongs to.</summary>
    private Node? clicked;

    private bool isDown;

    /// <summary>When the click ended.</summary>
    private double time = double.NegativeInfinity;

    /// <summary>Looks around a press before anything answers it. One that meets nothing to be used is no click, so the one before still counts.</summary>
    public void Begin(Vector2 point, Node? target)
    {
        if (TakerOf(target) is not { } pressed || Input.Running<Control>(pressed) is { CanBeUsed: false })
            return;
        isDown = true;
        place = point;
        clicked = Input.HandlerOf<IMovesUp>(pressed) ?? pressed;
        for (var i = 0; i < seen.Length; i++)
            seen[i] = TakerOf(host.Display.FindTop(PlaceOf(i)));
    }

    public void End(double now)
    {
        if (isDown)
            time = now;
        isDown = false;
    }

    /// <summary>After a drag or the wheel everything around may have moved, and the player knows it.</summary>
    public void Forget()
    {
        isDown = false;
        time = double.NegativeInfinity;
    }

    /// <summary>Keeps no destroyed branch in memory.</summary>
    public void Clean()
    {
        clicked = clicked.IsAlive() ? clicked : null;
        for (var i = 0; i < seen.Length; i++)
            seen[i] = seen[i].IsAlive() ? seen[i] : null;
    }

    /// <summary>True if a press there would meet what the player can't have seen at his click.</summary>
    public bool IsTooSoon(Vector2 point, Node? target, double now)
    {
        var way = Vector2.Abs(point - place);
        if (now - time > Seconds || Math.Max(way.X, way.Y) > Steps * Spacing)
            return false;
        if (clicked != null && target?.IsWithin(clicked) == true)
            return false;
        var pressed = TakerOf(target);
        for (var i = 0; i < seen.Length; i++)
        {
            var beside = Vector2.Abs(point - PlaceOf(i));
            if (seen[i] == pressed && Math.Max(beside.X, beside.Y) <= Spacing)
                return false;
        }
        return true;
    }

    private Vector2 PlaceOf(int index) => place + new Vector2(index % PlacesInRow - Steps, index / PlacesInRow - Steps) * Spacing;

    private static Node? TakerOf(Node? node)
    {
        while (node != null && Input.Running<IPress>(node) == null && Input.Running<IClick>(node) == null && Input.Running<IDrag>(node) == null)
            node = node.Parent;
        return node;
    }
}
