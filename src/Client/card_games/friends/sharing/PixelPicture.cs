using System.Runtime.InteropServices;
using SkiaSharp;

namespace common.controllers.social;

/// <summary>The pixels of a picture, row by row from the lowest one upwards. Each is red, green, blue and alpha, from the low byte on.</summary>
public sealed record PixelPicture(int Width, int Height, uint[] Pixels)
{
    public PixelPicture(int width, int height) : this(width, height, new uint[width * height]) { }

    public uint this[int x, int y]
    {
        get => Pixels[y * Width + x];
        set => Pixels[y * Width + x] = value;
    }

    private static SKImageInfo FormOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    public static PixelPicture From(SKImage image)
    {
        var read = new uint[image.Width * image.Height];
        var pin = GCHandle.Alloc(read, GCHandleType.Pinned);
        try
        {
            if (!image.ReadPixels(FormOf(image.Width, image.Height), pin.AddrOfPinnedObject(), image.Width * sizeof(uint), 0, 0))
                throw new InvalidOperationException($"The pixels of a picture of {image.Width} × {image.Height} can't be read.");
        }
        finally
        {
            pin.Free();
        }
        return new PixelPicture(image.Width, image.Height, read).Flipped();
    }

    public byte[] ToPng()
    {
        using var bitmap = new SKBitmap(FormOf(Width, Height));
        MemoryMarshal.AsBytes(Flipped().Pixels.AsSpan()).CopyTo(bitmap.GetPixelSpan());
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, quality: 100);
        return png.ToArray();
    }

    /// <summary>Takes for each pixel the nearest one, without mixing any.</summary>
    public PixelPicture ResizedTo(int width, int height)
    {
        var resized = new PixelPicture(width, height);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
                resized[x, y] = this[x * Width / width, y * Height / height];
        }
        return resized;
    }

    /// <summary>A part that doesn't lie inside the picture is moved in, and one that is too large is cut.</summary>
    public PixelPicture Crop(int width, int height, int x, int y)
    {
        width = width < 1 || width > Width ? Width : width;
        height = height < 1 || height > Height ? Height : height;
        x = x < 1 ? 0 : Math.Min(x, Width - width);
        y = y < 1 ? 0 : Math.Min(y, Height - height);
        var crop = new PixelPicture(width, height);
        for (var row = 0; row < height; row++)
            Array.Copy(Pixels, (y + row) * Width + x, crop.Pixels, row * width, width);
        return crop;
    }

    /// <summary>
    /// Lays another picture over this one, in the middle between left and right. What lies outside is cut off, and pixels that are at least
    /// half transparent are left out.
    /// </summary>
    /// <param name="bottom">The height of its lowest row.</param>
    public PixelPicture With(PixelPicture overlay, int bottom)
    {
        const int HalfOpaque = 127;
        var result = this with { Pixels = [.. Pixels] };
        var left = Width / 2 - overlay.Width / 2;
        for (var y = Math.Max(0, -bottom); y < Math.Min(overlay.Height, Height - bottom); y++)
        {
            for (var x = Math.Max(0, -left); x < Math.Min(overlay.Width, Width - left); x++)
            {
                var pixel = overlay[x, y];
                if (pixel >> 24 > HalfOpaque)
                    result[left + x, bottom + y] = pixel;
            }
        }
        return result;
    }

    /// <summary>The same, placed from the upper edge.</summary>
    public PixelPicture WithBelowTop(PixelPicture overlay, int top) => With(overlay, Height - top - overlay.Height);

    private PixelPicture Flipped()
    {
        var flipped = new PixelPicture(Width, Height);
        for (var row = 0; row < Height; row++)
            Array.Copy(Pixels, row * Width, flipped.Pixels, (Height - 1 - row) * Width, Width);
        return flipped;
    }
}
