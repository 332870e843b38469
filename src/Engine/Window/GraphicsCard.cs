namespace Engine;

/// <summary>Tells whether OpenGL draws on a graphics card here, or would only be emulated.</summary>
internal static class GraphicsCard
{
    /// <summary>The names by which emulations give themselves away.</summary>
    private static readonly string[] Emulations =
    [
        "llvmpipe", "softpipe", "swrast", "Software Rasterizer", "Software Renderer", "SwiftShader", "GDI Generic", "Basic Render",
    ];

    /// <summary>False saves asking OpenGL: to load an emulation takes a good part of the program's start, and much memory.</summary>
    public static bool IsLikely => !OperatingSystem.IsLinux() || HasFile("/dev/dri", "render*")
        // Some drivers have devices of their own instead, and so does Linux within Windows.
        || HasFile("/dev", "nvidia*") || HasFile("/dev", "dxg") || HasFile("/dev", "mali0") || HasFile("/dev", "kgsl-3d0");

    private static bool HasFile(string folder, string pattern)
    {
        try { return Directory.EnumerateFiles(folder, pattern).Any(); }
        catch (DirectoryNotFoundException) { return false; }
        // A closed room may hide what it has. OpenGL can tell.
        catch (UnauthorizedAccessException) { return true; }
    }

    /// <param name="renderer">What OpenGL calls itself.</param>
    public static bool IsEmulation(string renderer) => Emulations.Any(name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
}
