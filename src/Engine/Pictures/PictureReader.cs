/*
 * Turns picture files into a size or an image, for vector and pixel formats alike. Measure reads
 * only what the size needs and refuses files beyond the limits; Draw does the costly work and has
 * no such limit of its own, so a file from elsewhere must pass Measure first. Both look at the
 * first byte to choose between XML and the codecs. Each pass opens the file anew, so its open
 * function must give a fresh stream from the beginning every time. Nothing is kept between calls,
 * and unusable files end in exceptions.
 */
using System.Globalization;
using System.Xml;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Engine;

/// <summary>Reads SVG, PNG and JPEG files. Any thread may call.</summary>
internal static class PictureReader
{
    /// <summary>
    /// At four bytes a pixel, 64 MB for a picture in its own size.
    /// </summary>
    private const int MostPixels = 4096 * 4096;

    // Files from elsewhere must not make the program read others.
    private static readonly XmlReaderSettings Xml = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null, MaxCharactersInDocument = 4 << 20 };

    /// <summary>
    /// Runs before the first use of the class, so the settings, which hold for the whole process,
    /// stand before any SVG is loaded here.
    /// </summary>
    static PictureReader()
    {
        SvgDocument.ResolveExternalImages = ExternalType.None;
        SvgDocument.ResolveExternalElements = ExternalType.None;
    }

    /// <summary>The first SVG file takes a fifth of a second longer than all others: this draws one that nobody waits for.</summary>
    public static void WarmUp()
    {
        var sample = """
            <svg xmlns="http://www.w3.org/2000/svg" width="8" height="8" viewBox="0 0 8 8">
              <defs><linearGradient id="light"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="#000"/></linearGradient></defs>
              <g transform="rotate(1)"><path d="M0 0L8 0C8 4 4 8 0 8Z" fill="url(#light)" stroke="#fff"/><circle r="2" opacity=".5"/><rect width="2" height="2"/></g>
            </svg>
            """u8.ToArray();
        Draw(new("a sample", () => new MemoryStream(sample)), new(8, 8)).Dispose();
    }

    /// <summary>The size in canvas units, from the beginning of the file.</summary>
    public static SKSize Measure(PictureFile file, out bool isVector)
    {
        isVector = IsVector(file);
        using var stream = file.Open();
        if (isVector)
        {
            using var reader = XmlReader.Create(stream, Xml);
            return Limited(MeasureVector(reader));
        }
        using var codec = SKCodec.Create(stream) ?? throw new InvalidDataException("it is neither SVG nor PNG nor JPEG");
        return Limited(new(codec.Info.Width, codec.Info.Height));
    }

    /// <summary>
    /// The pixels count only for SVG; other pictures come in their own size. The caller owns the
    /// image.
    /// </summary>
    public static SKImage Draw(PictureFile file, SKSizeI pixels)
    {
        if (!IsVector(file))
        {
            using var stream = file.Open();
            using var bitmap = SKBitmap.Decode(stream) ?? throw new InvalidDataException("its pixels can't be decoded");
            // An immutable bitmap shares its pixels with the image instead of having them copied.
            bitmap.SetImmutable();
            return SKImage.FromBitmap(bitmap);
        }
        // An XML reader only goes forward, so the check has its own pass. Only an exception from
        // it stops the loading.
        CheckVector(file);
        using var svg = new SKSvg();
        svg.Settings.EnableBrokenImagePlaceholders = false;
        using var content = file.Open();
        using var reader = XmlReader.Create(content, Xml);
        var picture = svg.Load(reader) ?? throw new InvalidDataException("it draws nothing");
        using var surface = SKSurface.Create(new SKImageInfo(pixels.Width, pixels.Height))
            ?? throw new InvalidDataException($"there is no room for {pixels.Width} × {pixels.Height} pixels");
        // The drawn area need not begin at zero. One from (2, 2) of 20 × 10, wanted in 40 × 20
        // pixels, is moved to the corner first and then doubled, though the calls stand the other
        // way round.
        var size = picture.CullRect;
        surface.Canvas.Scale(pixels.Width / size.Width, pixels.Height / size.Height);
        surface.Canvas.Translate(-size.Left, -size.Top);
        surface.Canvas.DrawPicture(picture);
        return surface.Snapshot();
    }

    /// <summary>A small file can stand for gigabytes of pixels.</summary>
    private static SKSize Limited(SKSize size) => Math.Max(size.Width, size.Height) <= StoredPicture.LongestSide && size.Width * size.Height <= MostPixels
        ? size
        : throw new InvalidDataException($"it measures {size.Width} × {size.Height}; {StoredPicture.LongestSide} on a side and {MostPixels} pixels in all are allowed");

    private static void CheckVector(PictureFile file)
    {
        using var content = file.Open();
        using var reader = XmlReader.Create(content, Xml);
        SvgCheck.Run(reader);
    }

    private static bool IsVector(PictureFile file)
    {
        using var stream = file.Open();
        // 0xEF begins a UTF-8 byte order mark. An empty file gives -1 and is left to the codecs,
        // which refuse it.
        return stream.ReadByte() is '<' or ' ' or '\r' or '\n' or 0xEF;
    }

    private static SKSize MeasureVector(XmlReader reader)
    {
        if (reader.MoveToContent() != XmlNodeType.Element || reader.LocalName != "svg")
            throw new InvalidDataException($"it begins with <{reader.LocalName}> instead of <svg>");
        var box = (reader.GetAttribute("viewBox") ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        // Without width and height, a viewBox of "0 0 24 12" gives 24 × 12.
        var size = new SKSize(
            Length(reader.GetAttribute("width")) ?? Length(box.ElementAtOrDefault(2)) ?? 0,
            Length(reader.GetAttribute("height")) ?? Length(box.ElementAtOrDefault(3)) ?? 0);
        return size is { Width: > 0, Height: > 0 } ? size : throw new InvalidDataException("its <svg> has neither width and height nor a viewBox");
    }

    /// <summary>
    /// "10px" gives 10; "100%" or a missing text gives null, so that the viewBox decides.
    /// </summary>
    private static float? Length(string? text) =>
        float.TryParse(text?.Replace("px", ""), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null;
}
