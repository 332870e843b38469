using System.Numerics;

namespace Engine;

/// <summary>
/// Found by the pointer without showing anything. Where its node is smaller than a finger it reaches beyond it.
/// </summary>
[Element]
public sealed class TouchArea : Visual
{
    public const float LeastSide = 88;

    protected internal override void Draw(Painter painter) { }

    protected internal override bool Holds(Vector2 point)
    {
        var size = Node.CurrentSize;
        var reach = Vector2.Max(size, new(LeastSide)) / 2;
        var away = Vector2.Abs(point - size / 2);
        return away.X <= reach.X && away.Y <= reach.Y;
    }
}
