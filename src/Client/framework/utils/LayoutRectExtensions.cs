using System.Numerics;
using Engine;

namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>
/// Places one node over another. Screen and world are both the canvas: the origin is its upper left corner, y grows downwards,
/// and "top" is what the player sees as top. Reading allocates nothing.
/// </summary>
public static class LayoutRectExtensions
{
    public enum RectCorner { BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3 }

    public enum Edge { Left = 0, Right = 1, Top = 2, Bottom = 3 }

    public static string Path(this Node rt) => rt.Name;

    /// <returns>False if the node's plane is not seen at that point.</returns>
    public static bool ScreenPointToWorldPoint(this Node rt, Vector2 screenPoint, out Vector2 worldPoint)
    {
        worldPoint = screenPoint;
        return float.IsFinite(rt.FromCanvas(screenPoint).X);
    }

    public static bool ContainsScreenPoint(this Node rt, Vector2 screenPoint) => rt.LocalRect().Contains(rt.FromCanvas(screenPoint));

    /// <summary>Spanned by the lower left and the upper right corner, also when the node is turned.</summary>
    public static Rect GetScreenRect(this Node rt)
    {
        var bottomLeft = rt.GetWorldCorner(RectCorner.BottomLeft);
        var topRight = rt.GetWorldCorner(RectCorner.TopRight);
        return Rect.MinMax(new(bottomLeft.X, topRight.Y), new(topRight.X, bottomLeft.Y));
    }

    /// <returns>Not a number, with a warning, unless the height is positive.</returns>
    public static float GetScreenAspect(this Node rt)
    {
        if (!rt.GetScreenRect().GetAspect(out var aspect))
            RectExtensions.WarnWithFrame($" {nameof(LayoutRectExtensions)}::GetScreenAspect height is not a positive number");
        return aspect;
    }

    /// <summary>Moves and resizes the node; a target without an area changes nothing.</summary>
    public static void SetScreenRect(this Node rt, Rect tgtScreenRect)
    {
        if (!HasArea(tgtScreenRect))
            return;
        if (!HasArea(rt.GetScreenRect()))
            rt.Stretch = Vector2.One;
        var current = rt.GetScreenRect();
        if (!HasArea(current))
        {
            rt.Host.Log.Warning($"[{rt.Name}] Not implemented to work oncollapsed or inverted rect {current}");
            return;
        }
        if (current.Approximately(tgtScreenRect))
            return;
        var factor = tgtScreenRect.size / current.size;
        if (Vector2.DistanceSquared(factor, Vector2.One) >= 1e-10f)
            rt.ScaleBy(factor, adjustAnchoredPosition: false);
        rt.Position += InParent(rt, tgtScreenRect.center) - InParent(rt, rt.GetScreenRect().center);
    }

    /// <summary>Changes the anchors and leaves the node where it is on the screen.</summary>
    public static void SetAnchorsWithCurrentScreenRect(this Node rt, Vector2 anchorMin, Vector2 anchorMax)
    {
        var place = rt.GetScreenRect();
        if (anchorMax.X - anchorMin.X < .01f || anchorMax.Y - anchorMin.Y < .1f)
            rt.Stretch = Vector2.One;
        rt.AnchorMax = anchorMax;
        rt.AnchorMin = anchorMin;
        rt.SetScreenRect(place);
    }

    /// <summary>Takes the target's place on the screen and makes it a child that fills this node.</summary>
    public static void BecomeParentAndDriverOf(this Node thisRt, Node target)
    {
        thisRt.SetScreenRect(target.GetScreenRect());
        thisRt.Attach(target, keepPlace: true);
        target.Fill();
    }

    /// <summary>Changes the node's size, not its <see cref="Node.Scale"/>.</summary>
    public static void ScaleBy(this Node rt, Vector2 scaleFactor, bool adjustAnchoredPosition = true)
    {
        rt.Size *= scaleFactor;
        if (adjustAnchoredPosition)
            rt.Position *= scaleFactor;
    }

    /// <inheritdoc cref="ScaleBy(Node, Vector2, bool)"/>
    public static void ScaleBy(this Node rt, float scaleFactor, bool adjustAnchoredPosition = true) => rt.ScaleBy(new Vector2(scaleFactor), adjustAnchoredPosition);

    public static float ScaleFactorToWorldHeight(this Node rt, float targetWorldHeight) =>
        Vector2.Distance(rt.FromCanvas(Vector2.Zero), rt.FromCanvas(new(0, targetWorldHeight))) / rt.Height;

    public static float ScaleFactorToScreenHeight(this Node rt, float tgtScreenHeight) => tgtScreenHeight / rt.GetScreenRect().height;

    public static void ScaleToWorldHeight(this Node rt, float targetWorldHeight) => rt.ScaleBy(rt.ScaleFactorToWorldHeight(targetWorldHeight));

    public static void ScaleToScreenHeight(this Node rt, float tgtScreenHeight) => rt.ScaleBy(rt.ScaleFactorToScreenHeight(tgtScreenHeight));

    public static Rect GetWorldRect(this Node rt) => rt.GetScreenRect();

    public static Vector2 GetWorldCorner(this Node rt, RectCorner corner) => rt.ToCanvas(rt.GetLocalCorner(corner));

    /// <summary>A node's own coordinates begin at its upper left corner.</summary>
    public static Vector2 GetLocalCorner(this Node rt, RectCorner corner) => corner switch
    {
        RectCorner.BottomLeft => new(0, rt.Height),
        RectCorner.TopLeft => Vector2.Zero,
        RectCorner.TopRight => new(rt.Width, 0),
        _ => rt.Size,
    };

    public static Vector2 GetCorner(this Vector3[] corners, RectCorner corner) => corners[(int)corner].AsVector2();

    /// <summary>Takes the other node's place and its size as a number: a difference in scale is not made up for.</summary>
    public static Node FillSpaceOf(this Node rt, Node rt2)
    {
        var space = rt.InverseTransformRect(rt2);
        var fromPivot = space.min - rt.Pivot * rt.Size;
        rt.Size = space.size;
        rt.Position += fromPivot + rt.Pivot * space.size;
        return rt;
    }

    public static Node FillParentSpace(this Node rt) => rt.FillSpaceOf(rt.Parent ?? throw new InvalidOperationException($"{rt} has no parent to fill."));

    /// <summary>The other node's rectangle, with its upper left corner in this node's coordinates and its size unchanged.</summary>
    public static Rect InverseTransformRect(this Node rt, Node rt2)
    {
        var corner = rt.FromCanvas(rt2.GetWorldCorner(RectCorner.TopLeft));
        return new(corner.X, corner.Y, rt2.Width, rt2.Height);
    }

    /// <summary>Hangs the node on one edge of its parent. Inset and size are kept within the node's own present extent.</summary>
    public static void SetInsetAndSizeFromParentEdgeInterior(this Node rt, Edge edge, float inset, float size)
    {
        var axis = edge is Edge.Left or Edge.Right ? 0 : 1;
        var isAtEnd = edge is Edge.Right or Edge.Bottom;
        var extent = rt.Size[axis];
        var keptInset = Math.Clamp(inset, 0, extent);
        var keptSize = Math.Clamp(size - MathF.Abs(inset - keptInset), 0, extent);
        var pivot = rt.Pivot[axis];
        rt.AnchorMin = rt.AnchorMin.WithElement(axis, isAtEnd ? 1 : 0);
        rt.AnchorMax = rt.AnchorMax.WithElement(axis, isAtEnd ? 1 : 0);
        rt.Stretch = rt.Stretch.WithElement(axis, keptSize);
        rt.Position = rt.Position.WithElement(axis, isAtEnd ? -keptInset - keptSize * (1 - pivot) : keptInset + keptSize * pivot);
    }

    /// <summary>A rectangle of the screen, taken through the node's plane into the world.</summary>
    public static Rect TransformScreenRect(this Node rt, Rect screenRect)
    {
        if (!rt.IsWithin(rt.Host.Root))
            RectExtensions.WarnWithFrame($"[{rt.Name} unable to find parent canvas");
        return rt.TransformRect(Rect.MinMax(rt.FromCanvas(screenRect.min), rt.FromCanvas(screenRect.max)));
    }

    /// <summary>From the node's own coordinates to the world.</summary>
    public static Rect TransformRect(this Node rt, Rect r) => Rect.MinMax(rt.ToCanvas(r.min), rt.ToCanvas(r.max));

    private static Rect LocalRect(this Node rt) => Rect.MinMax(Vector2.Zero, rt.Size);

    private static bool HasArea(Rect r) => r is { width: > 0, height: > 0 };

    private static Vector2 InParent(Node rt, Vector2 screenPoint) => rt.Parent?.FromCanvas(screenPoint) ?? screenPoint;
}
