using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Reads the font files out of the embedded package. It is an assembly with one resource: the length of an index, the
/// index (its own length, a version, a count; then path, offset and size of each file), and the files.
/// </summary>
internal static class InterFiles
{
    public static IEnumerable<SKTypeface> Read()
    {
        using var stream = typeof(InterFiles).Assembly.GetManifestResourceStream("Inter")
            ?? throw new InvalidOperationException("The resource 'Inter' is missing in the engine's assembly: build it anew.");
        using var assembly = new PEReader(stream);
        var files = Resource(assembly, "!AvaloniaResources");
        using var index = new BinaryReader(new MemoryStream(files));
        var start = sizeof(int) + index.ReadInt32();
        index.ReadInt32();
        for (var left = index.ReadInt32(); left > 0; left--)
        {
            index.ReadString();
            var (offset, size) = (index.ReadInt32(), index.ReadInt32());
            // One entry is no font.
            if (SKTypeface.FromData(SKData.CreateCopy(files.AsSpan(start + offset, size))) is { } face)
                yield return face;
        }
    }

    private static byte[] Resource(PEReader assembly, string name)
    {
        var data = assembly.GetMetadataReader();
        var offset = (int)data.ManifestResources.Select(data.GetManifestResource).First(r => data.GetString(r.Name) == name).Offset;
        var resources = assembly.GetSectionData(assembly.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
        var size = resources.GetReader(offset, sizeof(int)).ReadInt32();
        return resources.GetReader(offset + sizeof(int), size).ReadBytes(size);
    }
}
