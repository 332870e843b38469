using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Where a node lies. Its rectangle hangs on its parent's: <see cref="AnchorMin"/> and <see cref="AnchorMax"/> name two
/// points of the parent's (0 to 1), between which it stretches by <see cref="Stretch"/> more; <see cref="Position"/> leads from there to
/// the <see cref="Pivot"/>, around which it turns and scales. A node's own coordinates begin at its upper left corner.
/// </summary>
public sealed partial class Node
{
    private const float Degree = MathF.PI / 180;

    private Vector2 anchorMin = new(.5f), anchorMax = new(.5f), pivot = new(.5f), position, stretch, given, scale = Vector2.One;
    private Vector3 angles;
    private float lift, grow;
    private bool floats;
    private Matrix4x4? projection;

    private Vector2 size;
    private bool sizeKnown;
    private Matrix4x4 world;
    private bool worldKnown;

    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; Reshaped(); } }
    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; Reshaped(); } }
    public Vector2 Pivot { get => pivot; set { pivot = value; Moved(); } }

    /// <summary>From the anchors to the pivot; y grows downwards.</summary>
    public Vector2 Position { get => position; set { if (position != value) { position = value; Moved(); } } }

    public float X { get => position.X; set => Position = position with { X = value }; }
    public float Y { get => position.Y; set => Position = position with { Y = value }; }

    /// <summary>Height above the parent's plane, towards the viewer; seen below a <see cref="Perspective"/>.</summary>
    public float Lift { get => lift; set { if (lift != value) { lift = value; Moved(); } } }

    /// <summary>Degrees around the axes to the right, downwards and into the screen; the last turns clockwise.</summary>
    public Vector3 Angles { get => angles; set { if (angles != value) { angles = value; Moved(); } } }

    /// <summary>Degrees clockwise.</summary>
    public float Turn { get => angles.Z; set => Angles = angles with { Z = value }; }

    public Vector2 Scale { get => scale; set { if (scale != value) { scale = value; Moved(); } } }

    /// <summary>How much larger the node is than the part of the parent between its anchors.</summary>
    public Vector2 Stretch
    {
        get => stretch;
        set
        {
            given = value;
            Take(value);
        }
    }

    /// <summary>The share of the free room that the node gets in a row or column; 0 leaves it as it is.</summary>
    public float Grow { get => grow; set { grow = value; InvalidateLayout(); } }

    /// <summary>Lies where it says, and not where a row, column or grid around it would put it.</summary>
    public bool Floats { get => floats; set { floats = value; InvalidateLayout(); } }

    /// <summary>Which sides somebody has set; a container gives the others what the content needs.</summary>
    internal (bool Width, bool Height) HasOwnSize => (given.X != 0 || anchorMin.X != anchorMax.X, given.Y != 0 || anchorMin.Y != anchorMax.Y);

    /// <summary>Puts the node where its container wants it, without making that the node's own wish.</summary>
    internal void Arrange(Vector2 corner, Vector2 size)
    {
        anchorMin = anchorMax = Vector2.Zero;
        Take(size);
        Position = corner + pivot * size;
    }

    /// <summary>Changes the size as its content needs it, without making that the node's own wish.</summary>
    internal void Take(Vector2 newStretch)
    {
        if (stretch == newStretch)
            return;
        stretch = newStretch;
        Reshaped();
    }

    /// <summary>The size as it is now, after all changes made before. Setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Host.Layout.Settle();
            return CurrentSize;
        }
        set
        {
            if (value != CurrentSize)
                Stretch = value - AnchoredPart;
        }
    }

    public float Width { get => Size.X; set => Size = new(value, CurrentSize.Y); }
    public float Height { get => Size.Y; set => Size = new(CurrentSize.X, value); }

    /// <summary>Hangs all four sides on the parent's, at the given distances.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        stretch = new(-left - right, -top - bottom);
        position = new(left + pivot.X * stretch.X, top + pivot.Y * stretch.Y);
        Reshaped();
    }

    internal void TakePlaceOf(Node other)
    {
        (anchorMin, anchorMax, pivot, position, stretch) = (other.anchorMin, other.anchorMax, other.pivot, other.position, other.stretch);
        (scale, angles, lift, active) = (other.scale, other.angles, other.lift, other.active);
        (given, grow, floats) = (other.given, other.grow, other.floats);
    }

    /// <summary>The size without waiting for containers; for those that arrange.</summary>
    internal Vector2 CurrentSize
    {
        get
        {
            if (!sizeKnown)
            {
                size = Vector2.Max(Vector2.Zero, AnchoredPart + stretch);
                sizeKnown = true;
            }
            return size;
        }
    }

    private Vector2 AnchoredPart => anchorMin == anchorMax || Parent == null ? Vector2.Zero : Parent.CurrentSize * (anchorMax - anchorMin);

    /// <summary>From this node's coordinates to the parent's.</summary>
    public Matrix4x4 LocalMatrix
    {
        get
        {
            var own = CurrentSize;
            var at = position;
            if (Parent != null)
                at += Parent.CurrentSize * (anchorMin + (anchorMax - anchorMin) * pivot);
            var matrix = Matrix4x4.CreateTranslation(-pivot.X * own.X, -pivot.Y * own.Y, 0);
            if (scale != Vector2.One)
                matrix *= Matrix4x4.CreateScale(scale.X, scale.Y, 1);
            if (angles.X != 0)
                matrix *= Matrix4x4.CreateRotationX(angles.X * Degree);
            if (angles.Y != 0)
                matrix *= Matrix4x4.CreateRotationY(angles.Y * Degree);
            if (angles.Z != 0)
                matrix *= Matrix4x4.CreateRotationZ(angles.Z * Degree);
            return matrix * Matrix4x4.CreateTranslation(at.X, at.Y, lift);
        }
    }

    /// <summary>From this node's coordinates to the canvas. Setting it moves the node there, as far as a node can go.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            Host.Layout.Settle();
            return CurrentWorld;
        }
        set
        {
            var local = value;
            if (Parent != null && Matrix4x4.Invert(Parent.ChildMatrix, out var inverse))
                local *= inverse;
            Place(local);
        }
    }

    internal Matrix4x4 CurrentWorld
    {
        get
        {
            if (!worldKnown)
            {
                world = Parent == null ? LocalMatrix : LocalMatrix * Parent.ChildMatrix;
                worldKnown = true;
            }
            return world;
        }
    }

    /// <summary>What bends the space of this node's children.</summary>
    internal Matrix4x4? Projection
    {
        get => projection;
        set
        {
            projection = value;
            Moved();
        }
    }

    private Matrix4x4 ChildMatrix => projection is { } bent ? bent * CurrentWorld : CurrentWorld;

    /// <summary>Where the pivot is on the canvas. Setting it moves the node within its parent's plane.</summary>
    public Vector2 CanvasPosition
    {
        get => ToCanvas(Size * pivot);
        set
        {
            if (Parent == null)
            {
                Position = value;
                return;
            }
            Position = Parent.FromCanvas(value) - Parent.CurrentSize * (anchorMin + (anchorMax - anchorMin) * pivot);
        }
    }

    public Vector2 ToCanvas(Vector2 point)
    {
        var seen = WorldMatrix.Seen().MapPoint(point.X, point.Y);
        return new(seen.X, seen.Y);
    }

    /// <summary>The point of this node's plane that is seen at a point of the canvas. A plane seen from its edge has none: then it's far away.</summary>
    public Vector2 FromCanvas(Vector2 point) => TryFromCanvas(point, out var own) ? own : new(float.PositiveInfinity);

    internal bool TryFromCanvas(Vector2 point, out Vector2 own)
    {
        var m = WorldMatrix;
        // The point that is seen there solves two equations: canvas coordinate times depth = what the matrix makes of x and y.
        var (a, b, c) = (m.M11 - point.X * m.M14, m.M21 - point.X * m.M24, point.X * m.M44 - m.M41);
        var (d, e, f) = (m.M12 - point.Y * m.M14, m.M22 - point.Y * m.M24, point.Y * m.M44 - m.M42);
        own = new Vector2(c * e - b * f, a * f - c * d) / (a * e - b * d);
        // Beyond the horizon lies the part of the plane that is behind the viewer.
        return float.IsFinite(own.X) && float.IsFinite(own.Y) && m.M14 * own.X + m.M24 * own.Y + m.M44 > 0;
    }

    /// <summary>The smallest rectangle of the canvas that holds the node's own.</summary>
    public SKRect CanvasBounds => WorldMatrix.Seen().MapRect(new SKRect(0, 0, CurrentSize.X, CurrentSize.Y));

    private void Place(Matrix4x4 local)
    {
        var x = new Vector3(local.M11, local.M12, local.M13);
        var y = new Vector3(local.M21, local.M22, local.M23);
        scale = new(x.Length(), y.Length());
        if (scale.X > 0 && scale.Y > 0)
        {
            x /= scale.X;
            y /= scale.Y;
            var z = Vector3.Cross(x, y);
            if (z.Z < 0 && MathF.Abs(z.X) < 1e-4f && MathF.Abs(z.Y) < 1e-4f)
            {
                // Mirrored in its plane, not turned over.
                scale.Y = -scale.Y;
                y = -y;
                z = -z;
            }
            angles = new Vector3(MathF.Atan2(y.Z, z.Z), MathF.Asin(Math.Clamp(-x.Z, -1, 1)), MathF.Atan2(x.Y, x.X)) / Degree;
        }
        var own = CurrentSize;
        var at = Vector3.Transform(new Vector3(pivot * own, 0), local);
        lift = at.Z;
        position = new Vector2(at.X, at.Y) - (Parent == null ? Vector2.Zero : Parent.CurrentSize * (anchorMin + (anchorMax - anchorMin) * pivot));
        Moved();
    }

    private void ParentChanged() => Reshaped();

    private void Reshaped()
    {
        var before = sizeKnown ? size : new Vector2(float.NaN);
        sizeKnown = false;
        Moved();
        if (CurrentSize == before)
            return;
        Host.Layout.Invalidate(this);
        // Whoever is told may take components away and add others.
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (component is { IsCreated: true, IsEnding: false } && Hooks.Of(component).Resized)
                Host.Guard(component.OnResized, component, nameof(Component.OnResized));
        }
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            if (child.anchorMin != child.anchorMax)
                child.Reshaped();
        }
    }

    private void Moved()
    {
        Host.Display.Moved();
        ForgetWorld();
    }

    // What is unknown here is unknown everywhere below, so the walk stops at the first such node.
    private void ForgetWorld()
    {
        if (!worldKnown)
            return;
        worldKnown = false;
        for (var i = 0; i < children.Count; i++)
            children[i].ForgetWorld();
    }

    /// <summary>Says that what this node shows needs more or less room than before.</summary>
    public void InvalidateLayout() => Host.Layout.Invalidate(this);
}
