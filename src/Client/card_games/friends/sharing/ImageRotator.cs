namespace common.controllers.social;

/// <summary>
/// Turns a picture and keeps its edges hard. The picture is enlarged eight times, each time by a pass that rounds corners without mixing
/// colours, and then each pixel is looked up in it. Only the pixel in the middle of each enlarged one is ever asked for.
/// </summary>
public static class ImageRotator
{
    private const int Red = 0, Green = 8, Blue = 16;

    /// <summary>Outside of it everything is transparent.</summary>
    private readonly record struct Bounds(int X, int Y, int Width, int Height)
    {
        public Bounds Doubled => new(2 * X, 2 * Y, 2 * Width, 2 * Height);

        public bool Has(int x, int y) => x >= X - 1 && x <= X + Width && y >= Y - 1 && y <= Y + Height;
    }

    /// <returns>A square in which the picture has room at any angle.</returns>
    public static PixelPicture SetRotate(PixelPicture source, double degrees)
    {
        var (padded, bounds) = Pad(source);
        var side = padded.Width;
        var centres = CentresOfEnlarged(padded, bounds);
        var rotated = new PixelPicture(side, side);
        // Rounded, or a right angle would miss whole pixels by a hair.
        var turn = -degrees * Math.PI / 180;
        var (sin, cos) = (Math.Round(Math.Sin(turn), 12), Math.Round(Math.Cos(turn), 12));
        for (var y = 0; y < side; y++)
        {
            for (var x = 0; x < side; x++)
            {
                var (dx, dy) = (x - side / 2, y - side / 2);
                var row = side / 2 + (int)(sin * dx + cos * dy);
                var column = side / 2 + (int)(cos * dx - sin * dy);
                if (row >= 0 && row < side && column >= 0 && column < side)
                    rotated[x, y] = centres[column, row];
            }
        }
        return rotated;
    }

    private static (PixelPicture Padded, Bounds Bounds) Pad(PixelPicture source)
    {
        var (w, h) = (source.Width, source.Height);
        var side = (int)Math.Round(Math.Sqrt((double)w * w + (double)h * h) + .5, MidpointRounding.ToEven);
        side += side % 2;
        var padded = new PixelPicture(side, side).WithAll(source, side / 2 - w / 2, side / 2 - h / 2);
        return (padded, new((side - w) / 2, (side - h) / 2, w + 1, h + 1));
    }

    /// <summary>Returns the pixel at 8x + 4, 8y + 4 of the picture after three passes, for every x and y.</summary>
    private static PixelPicture CentresOfEnlarged(PixelPicture picture, Bounds bounds)
    {
        var twice = Enlarge(picture, bounds);
        var fourTimes = Enlarge(twice, bounds.Doubled);
        var last = bounds.Doubled.Doubled;
        var centres = new PixelPicture(picture.Width, picture.Height);
        for (var y = 0; y < centres.Height; y++)
        {
            for (var x = 0; x < centres.Width; x++)
                centres[x, y] = EnlargedPixel(fourTimes, last, 8 * x + 4, 8 * y + 4);
        }
        return centres;
    }

    private static PixelPicture Enlarge(PixelPicture picture, Bounds bounds)
    {
        var enlarged = new PixelPicture(2 * picture.Width, 2 * picture.Height);
        for (var y = 0; y < enlarged.Height; y++)
        {
            for (var x = 0; x < enlarged.Width; x++)
                enlarged[x, y] = EnlargedPixel(picture, bounds, x, y);
        }
        return enlarged;
    }

    /// <summary>A corner takes the colour of its two neighbours where they agree and the pixel itself is no part of a line.</summary>
    private static uint EnlargedPixel(PixelPicture picture, Bounds bounds, int x, int y)
    {
        var (sourceX, sourceY) = (x / 2, y / 2);
        if (!bounds.Has(sourceX, sourceY))
            return 0;
        uint At(int right, int up) =>
            picture[Math.Clamp(sourceX + right, 0, picture.Width - 1), Math.Clamp(sourceY + up, 0, picture.Height - 1)];
        var e = At(0, 0);
        var (d, f, b, h) = (At(-1, 0), At(1, 0), At(0, -1), At(0, 1));
        bool Similar(uint p, uint q) => AreSimilar(p, q, e);
        if (Similar(d, f) || Similar(h, b))
            return e;
        var (a, c, g, i) = (At(-1, -1), At(1, -1), At(-1, 1), At(1, 1));
        var standsAlone = !Similar(e, d) && !Similar(e, b) && !Similar(e, f) && !Similar(e, h);
        if (standsAlone && ((Similar(g, c) && !Similar(e, a) && !Similar(e, i)) || (Similar(a, i) && !Similar(e, c) && !Similar(e, g))))
            return e;
        return (x % 2, y % 2) switch
        {
            (0, 0) => Similar(d, b) && !Similar(e, a) ? d : e,
            (1, 0) => Similar(b, f) && !Similar(e, c) ? b : e,
            (0, 1) => Similar(h, d) && !Similar(e, g) ? h : e,
            _ => Similar(h, f) && !Similar(e, i) ? f : e,
        };
    }

    /// <summary>True if two colours differ from each other no more than each does from a third one.</summary>
    private static bool AreSimilar(uint p, uint q, uint third)
    {
        var between = Distance(p, q);
        return between == 0 || (between <= Distance(p, third) && between <= Distance(q, third));
    }

    private static int Distance(uint p, uint q) => Difference(p, q, Red) + Difference(p, q, Green) + Difference(p, q, Blue);

    private static int Difference(uint p, uint q, int part) => Math.Abs((int)(p >> part & 0xFF) - (int)(q >> part & 0xFF));

    /// <summary>Copies all pixels, also transparent ones.</summary>
    private static PixelPicture WithAll(this PixelPicture ground, PixelPicture source, int left, int bottom)
    {
        for (var row = 0; row < source.Height; row++)
            Array.Copy(source.Pixels, row * source.Width, ground.Pixels, (bottom + row) * ground.Width + left, source.Width);
        return ground;
    }
}
