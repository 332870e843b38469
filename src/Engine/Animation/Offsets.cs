using System.Numerics;

namespace Engine;

internal enum OffsetKind { Place, Scale, Angles }

/// <summary>
/// What tweens add to one property of a node for a while. Whatever anybody else sets meanwhile is taken as the value
/// without them: so a card can be shaken on its way, and still arrives where it was sent.
/// </summary>
internal sealed class Offsets(Node node, OffsetKind kind)
{
    private static readonly Vector3 Unknown = new(float.NaN);

    private Vector3 rest, sum, last = Unknown;

    private Vector3 Value
    {
        get => kind switch
        {
            OffsetKind.Place => new(node.Position, node.Lift),
            OffsetKind.Scale => new(node.Scale, 0),
            _ => node.Angles,
        };
        set
        {
            switch (kind)
            {
                case OffsetKind.Place:
                    node.Position = new(value.X, value.Y);
                    node.Lift = value.Z;
                    break;
                case OffsetKind.Scale:
                    node.Scale = new(value.X, value.Y);
                    break;
                default:
                    node.Angles = value;
                    break;
            }
        }
    }

    /// <summary>Changes the part that one tween adds.</summary>
    public void Change(Vector3 from, Vector3 to)
    {
        var now = Value;
        rest = new(now.X == last.X ? rest.X : now.X, now.Y == last.Y ? rest.Y : now.Y, now.Z == last.Z ? rest.Z : now.Z);
        sum = sum - from + to;
        Value = rest + sum;
        last = Value;
    }

    /// <summary>Lets a part stay for good.</summary>
    public void Keep(Vector3 part)
    {
        rest += part;
        sum -= part;
    }
}
