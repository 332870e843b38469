namespace Engine;

/// <summary>Tells whether OpenGL draws on a graphics card here, or would only be emulated.</summary>
internal static class GraphicsCard
{
    /// <summary>The names by which emulations give themselves away.</summary>
    private static readonly string[] Emulations = ["llvmpipe", "softpipe", "swrast", "Software Rasterizer", "SwiftShader", "GDI Generic", "Basic Render"];

    /// <summary>False saves asking OpenGL: to load an emulation takes a good part of the program's start, and much memory.</summary>
    public static bool IsLikely => !OperatingSystem.IsLinux()
        || (Directory.Exists("/dev/dri") && Directory.EnumerateFiles("/dev/dri", "render*").Any())
        // Some drivers have devices of their own instead, and so does Linux within Windows.
        || Directory.EnumerateFiles("/dev", "nvidia*").Any() || File.Exists("/dev/dxg") || File.Exists("/dev/mali0") || File.Exists("/dev/kgsl-3d0");

    /// <param name="renderer">What OpenGL calls itself.</param>
    public static bool IsEmulation(string renderer) => Emulations.Any(name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
}
