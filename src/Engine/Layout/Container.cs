using System.Numerics;

namespace Engine;

/// <summary>What a component would like its node's size to be.</summary>
public interface IMeasured
{
    /// <param name="width">The width it may take; infinite when that is open.</param>
    Vector2 Measure(float width);
}

/// <summary>Places the children of its node, and says how much room they need. Rows, columns and grids are made of it.</summary>
public abstract class Container : Component, IMeasured
{
    internal bool IsWaiting { get; set; }

    public abstract Vector2 Measure(float width);

    /// <summary>Sets places and sizes of the children, and the own size if that follows them. Read sizes through <see cref="MeasureOf"/> and <see cref="SizeOf"/>.</summary>
    protected internal abstract void Arrange();

    protected static Vector2 SizeOf(Node node) => node.CurrentSize;

    /// <summary>What the node's container or visual asks for, else its size.</summary>
    protected static Vector2 MeasureOf(Node node, float width) => LayoutQueue.MeasuredBy(node) is { } measured ? measured.Measure(width) : node.CurrentSize;
}
