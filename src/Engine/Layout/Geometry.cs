using System.Numerics;
using SkiaSharp;

namespace Engine;

public static class Geometry
{
    /// <summary>How the plane z = 0 of a node is seen on the canvas.</summary>
    public static SKMatrix Seen(this in Matrix4x4 m) => new(m.M11, m.M21, m.M41, m.M12, m.M22, m.M42, m.M14, m.M24, m.M44);
}
