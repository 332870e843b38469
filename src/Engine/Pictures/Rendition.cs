using SkiaSharp;

namespace Engine;

/// <summary>A picture file, and the sizes in which it has been drawn.</summary>
internal sealed class StoredPicture(PictureFile file)
{
    public const int LongestSide = 8192;

    public PictureFile File => file;
    public SKSize Size { get; init; }
    public bool IsVector { get; init; }

    /// <summary>Set when the file turned out not to decode.</summary>
    public bool IsBroken { get; set; }

    public List<Rendition> Renditions { get; } = [];

    public SKSizeI PixelsAt(float density)
    {
        density = IsVector ? Math.Min(density, LongestSide / Math.Max(Size.Width, Size.Height)) : 1;
        return new(Math.Max(1, (int)MathF.Round(Size.Width * density)), Math.Max(1, (int)MathF.Round(Size.Height * density)));
    }
}

/// <summary>A picture in one size, shared by all who show it so.</summary>
internal sealed class Rendition(StoredPicture picture, SKSizeI pixels)
{
    private volatile int holders;

    public StoredPicture Picture => picture;
    public SKSizeI Pixels => pixels;

    /// <summary>Null until it has arrived.</summary>
    public SKImage? Image { get; set; }

    /// <summary>Written on the main thread; workers look whether the work is still wanted.</summary>
    public int Holders { get => holders; set => holders = value; }

    // A third more for the smaller copies that are drawn from when it is shown small.
    public long Bytes => pixels.Width * pixels.Height * 4L * 4 / 3;
}
