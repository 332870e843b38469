using System.Numerics;

namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>A plain rectangle. Setting an edge leaves the opposite one where it is; the size may be negative.</summary>
public record struct Rect(float x, float y, float width, float height)
{
    public float xMin { readonly get => x; set => this = MinMax(min with { X = value }, max); }
    public float yMin { readonly get => y; set => this = MinMax(min with { Y = value }, max); }
    public float xMax { readonly get => x + width; set => width = value - x; }
    public float yMax { readonly get => y + height; set => height = value - y; }

    public readonly Vector2 min => new(x, y);
    public readonly Vector2 max => new(xMax, yMax);
    public readonly Vector2 size => new(width, height);
    public readonly Vector2 center => min + size / 2;

    public static Rect MinMax(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>The maximum edges are outside.</summary>
    public readonly bool Contains(Vector2 point) => point.X >= xMin && point.X < xMax && point.Y >= yMin && point.Y < yMax;

    /// <summary>Rectangles that only touch don't overlap.</summary>
    public readonly bool Overlaps(Rect other) => other.xMax > xMin && other.xMin < xMax && other.yMax > yMin && other.yMin < yMax;

    public override readonly string ToString() => $"(x:{x:0.00}, y:{y:0.00}, width:{width:0.00}, height:{height:0.00})";
}
