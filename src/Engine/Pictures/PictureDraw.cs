using SkiaSharp;

namespace Engine;

/// <summary>How a picture takes its place in a rectangle.</summary>
public enum PictureFit
{
    /// <summary>Fills the rectangle; with <see cref="FrameParts.Margins"/> only its middle stretches.</summary>
    Stretch,

    /// <summary>As large as it can be within the rectangle, with its own shape.</summary>
    Inside,

    /// <summary>Covers the rectangle with its own shape; what stands out is cut away.</summary>
    Cover,

    /// <summary>In its own size, in the middle.</summary>
    Native,

    /// <summary>Repeated in its own size.</summary>
    Tile,
}

/// <summary>Draws pictures into rectangles. It keeps what it needs for that, so that a frame makes nothing anew.</summary>
public sealed class PictureDraw : IDisposable
{
    // What swells for a moment is not worth a sharper picture.
    private const float UnseenEnlargement = 1.1f;

    private readonly SKPaint paint = new() { IsAntialias = true };
    private (SKColorF Tint, float Grey) filterOf = (new(1, 1, 1), 0);
    private SKImage? tileOf;

    public PictureFit Fit { get; set; }

    public FrameParts Parts { get; } = new();

    public PictureFill Fill { get; } = new();

    public bool MirrorX { get; set; }
    public bool MirrorY { get; set; }

    /// <summary>0 shows the colours, 1 only grey.</summary>
    public float Grey { get; set; }

    /// <summary>Where a band of light stands on its way over the picture, from 0 to 1; at both ends there is none.</summary>
    public float Shine { get; set; }

    internal SKBlendMode Blend { get => paint.BlendMode; set => paint.BlendMode = value; }

    /// <summary>How large the picture is drawn in a rectangle, compared to its own size.</summary>
    public float ScaleIn(SKSize rect, SKSize art) => Fit switch
    {
        PictureFit.Inside => Math.Min(rect.Width / art.Width, rect.Height / art.Height),
        PictureFit.Stretch when HasParts => Parts.ScaleIn(rect, art),
        PictureFit.Stretch or PictureFit.Cover => Math.Max(rect.Width / art.Width, rect.Height / art.Height),
        _ => 1,
    };

    /// <summary>Draws a picture of the store as sharp as its place asks for. False if it has not arrived.</summary>
    public bool Draw(Painter painter, PictureHold held, SKRect rect, SKColorF tint)
    {
        if (held.At(painter.Density * ScaleIn(rect.Size, held.Size) * Enlargement(painter, rect)) is not { } image)
            return false;
        Draw(painter.Canvas, image, held.Size, rect, tint);
        return true;
    }

    /// <summary>Scaled nodes get a sharper picture in steps, so that one that grows is not drawn anew all the time.</summary>
    private static float Enlargement(Painter painter, SKRect rect)
    {
        var scale = PixelGrid.ScaleAt(painter.Matrix, rect.MidX, rect.MidY) / painter.Density;
        return scale <= UnseenEnlargement ? 1 : MathF.Pow(2, MathF.Ceiling(2 * MathF.Log2(scale / UnseenEnlargement)) / 2);
    }

    /// <param name="art">The picture's own size in canvas units.</param>
    /// <param name="tint">Multiplies the colours; parts above 1 brighten them.</param>
    public void Draw(SKCanvas canvas, SKImage image, SKSize art, SKRect rect, SKColorF tint)
    {
        if (rect.Width <= 0 || rect.Height <= 0 || tint.Alpha <= 0 || Fill.Amount <= 0)
            return;
        SetColors(tint);
        var start = canvas.Save();
        var place = Place(rect, art);
        if (Fit == PictureFit.Cover)
            canvas.ClipRect(rect, antialias: true);
        if (Fill.Amount < 1)
            Fill.Clip(canvas, Fit == PictureFit.Cover ? rect : place);
        var shines = Shine is > 0 and < 1;
        if (shines)
            canvas.SaveLayer(place, null);
        if (MirrorX || MirrorY)
            canvas.Scale(MirrorX ? -1 : 1, MirrorY ? -1 : 1, place.MidX, place.MidY);
        DrawPlain(canvas, image, art, place);
        if (shines)
            ShineBand.Draw(canvas, place, MirrorX ? 1 - Shine : Shine);
        canvas.RestoreToCount(start);
    }

    private bool HasParts => Parts.Margins != default;

    private SKRect Place(SKRect rect, SKSize art)
    {
        if (Fit is PictureFit.Stretch or PictureFit.Tile)
            return rect;
        var scale = ScaleIn(rect.Size, art);
        var (width, height) = (art.Width * scale, art.Height * scale);
        return SKRect.Create(rect.MidX - width / 2, rect.MidY - height / 2, width, height);
    }

    private void DrawPlain(SKCanvas canvas, SKImage image, SKSize art, SKRect place)
    {
        var matrix = canvas.TotalMatrix;
        if (Fit == PictureFit.Tile)
            DrawTiles(canvas, image, art, place);
        else if (Fit == PictureFit.Stretch && HasParts)
            Parts.Draw(canvas, image, art, PixelGrid.Snap(matrix, place), paint);
        else
            canvas.DrawImage(image, PixelGrid.Snap(matrix, place, image.Width, image.Height), Sampling(matrix, image, place, onCpu: canvas.Context == null), paint);
    }

    private void DrawTiles(SKCanvas canvas, SKImage image, SKSize art, SKRect place)
    {
        if (tileOf != image)
        {
            tileOf = image;
            paint.Shader?.Dispose();
            paint.Shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        var (x, y) = (image.Width / art.Width, image.Height / art.Height);
        canvas.Save();
        canvas.Translate(place.Left, place.Top);
        canvas.Scale(1 / x, 1 / y);
        canvas.DrawRect(0, 0, place.Width * x, place.Height * y, paint);
        canvas.Restore();
    }

    // Down to half the size plain sampling is the sharper one. In perspective it also costs the CPU a third as much.
    // To mix two of the smaller versions would cost it a hundred times as much as to take the nearest.
    private static SKSamplingOptions Sampling(in SKMatrix matrix, SKImage image, SKRect place, bool onCpu)
    {
        var isInPerspective = matrix.Persp0 != 0 || matrix.Persp1 != 0;
        var scale = isInPerspective ? SmallestScale(matrix, image, place) : PixelGrid.ScaleAt(matrix, place.MidX, place.MidY) * place.Width / image.Width;
        var smaller = onCpu ? SKMipmapMode.Nearest : SKMipmapMode.Linear;
        return new(SKFilterMode.Linear, scale < .49f ? smaller : SKMipmapMode.None);
    }

    /// <summary>Device pixels for each pixel of the image, along the side that the perspective shortens most.</summary>
    private static float SmallestScale(in SKMatrix matrix, SKImage image, SKRect place)
    {
        var topLeft = matrix.MapPoint(place.Left, place.Top);
        var topRight = matrix.MapPoint(place.Right, place.Top);
        var bottomLeft = matrix.MapPoint(place.Left, place.Bottom);
        var bottomRight = matrix.MapPoint(place.Right, place.Bottom);
        var width = Math.Min((topRight - topLeft).Length, (bottomRight - bottomLeft).Length);
        var height = Math.Min((bottomLeft - topLeft).Length, (bottomRight - topRight).Length);
        return Math.Min(width / image.Width, height / image.Height);
    }

    private void SetColors(SKColorF tint)
    {
        paint.ColorF = new(1, 1, 1, Math.Min(1, tint.Alpha));
        var filter = (tint.WithAlpha(1), Grey);
        if (filter == filterOf)
            return;
        filterOf = filter;
        paint.ColorFilter?.Dispose();
        paint.ColorFilter = ColorFilters.Make(tint, Grey);
    }

    public void Dispose()
    {
        Fill.Dispose();
        paint.Dispose();
    }
}
