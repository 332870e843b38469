/*
 * Turns the position and stretch of a node into two corners, replaces one coordinate and turns the
 * corners back; the pivot is only read.
 */
using System.Numerics;
using Engine;

namespace common;

/// <summary>Moves one side of a node; the others stay. Distances count inwards from where the node hangs on its parent.</summary>
public static class RectTransformExtensions
{
    public static void SetLeft(this Node node, float value) => SetCorners(node, UpperLeft(node) with { X = value }, LowerRight(node));

    /// <summary>
    /// Negated because inwards from the right means towards smaller X.
    /// </summary>
    public static void SetRight(this Node node, float value) => SetCorners(node, UpperLeft(node), LowerRight(node) with { X = -value });

    public static void SetTop(this Node node, float value) => SetCorners(node, UpperLeft(node) with { Y = value }, LowerRight(node));

    public static void SetBottom(this Node node, float value) => SetCorners(node, UpperLeft(node), LowerRight(node) with { Y = -value });

    private static Vector2 UpperLeft(Node node) => node.Position - node.Pivot * node.Stretch;

    private static Vector2 LowerRight(Node node) => UpperLeft(node) + node.Stretch;

    private static void SetCorners(Node node, Vector2 upperLeft, Vector2 lowerRight)
    {
        node.Stretch = lowerRight - upperLeft;
        // Needs the new stretch, so it comes second. With pivot .5 and corners at X 10 and -20,
        // the stretch is -30 and the position 10 - 15 = -5.
        node.Position = upperLeft + node.Pivot * node.Stretch;
    }
}
