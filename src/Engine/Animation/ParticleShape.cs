/*
 * Offers the particle shapes and paints them all once, in white, into a single row of cells from
 * which sprites are cut. The picture is made when Picture is first read and is then kept. Make and
 * PartOf both find a cell through Inner, so what is painted and what is cut agree. A shape's enum
 * value is the number of its cell, and Paper goes on from there with several views, from nearly
 * edge-on to fully open.
 */
using SkiaSharp;

namespace Engine;

public enum ParticleShape
{
    /// <summary>A soft light.</summary>
    Glow,
    Disc,

    /// <summary>Four rays, for things that glitter.</summary>
    Star,

    /// <summary>Long and thin, for what flies fast.</summary>
    Streak,

    /// <summary>A strip of paper that flutters.</summary>
    Paper,
}

/// <summary>All shapes in white on one picture, side by side.</summary>
internal static class ParticleShapes
{
    private const int Cell = 64, Views = 8;
    /// <summary>
    /// Paper takes eight cells instead of one: 5 - 1 + 8 = 12, a picture of 768 by 64. Its views
    /// run on from its own number, so Paper must stay last in the enum; a shape after it would
    /// share a cell with its second view.
    /// </summary>
    private static readonly int Count = Enum.GetValues<ParticleShape>().Length - 1 + Views;
    private static readonly Lazy<SKImage> Made = new(Make);

    public static SKImage Picture => Made.Value;

    /// <param name="flutter">For paper: how far it has turned, in degrees.</param>
    public static SKRect PartOf(ParticleShape shape, float flutter)
    {
        // At 0 degrees this gives 7.99 and so view 7, the open strip; at 90 degrees view 0, the
        // narrowest. Without the .01 a cosine of 1 would lead to a cell outside the picture.
        var view = shape == ParticleShape.Paper ? (int)(MathF.Abs(MathF.Cos(flutter * MathF.PI / 180)) * (Views - .01f)) : 0;
        return Inner((int)shape + view);
    }

    // A free border keeps neighbours apart when the picture is drawn small.
    private static SKRect Inner(int cell) => SKRect.Create(cell * Cell + 4, 4, Cell - 8, Cell - 8);

    private static SKImage Make()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Count * Cell, Cell));
        var canvas = surface.Canvas;
        foreach (var shape in Enum.GetValues<ParticleShape>())
        {
            for (var view = 0; view < (shape == ParticleShape.Paper ? Views : 1); view++)
            {
                var area = Inner((int)shape + view);
                canvas.Save();
                canvas.Translate(area.MidX, area.MidY);
                // Makes 28 pixels one unit, so that Draw can work with a radius of 1.
                canvas.Scale(area.Width / 2);
                Draw(canvas, shape, (view + 1f) / Views);
                canvas.Restore();
            }
        }
        return surface.Snapshot();
    }

    /// <summary>Draws within a circle of radius 1.</summary>
    private static void Draw(SKCanvas canvas, ParticleShape shape, float openness)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        switch (shape)
        {
            case ParticleShape.Glow:
                paint.Shader = Light();
                canvas.DrawCircle(0, 0, 1, paint);
                break;
            case ParticleShape.Disc:
                canvas.DrawCircle(0, 0, 1, paint);
                break;
            case ParticleShape.Star:
                using (var builder = new SKPathBuilder())
                {
                    builder.MoveTo(0, -1);
                    foreach (var (x, y) in new[] { (1, 0), (0, 1), (-1, 0), (0, -1) })
                        builder.QuadTo(0, 0, x, y);
                    using var star = builder.Detach();
                    canvas.DrawPath(star, paint);
                }
                break;
            case ParticleShape.Streak:
                paint.Shader = Light();
                // Flattens the circle together with its light; Make restores the canvas
                // afterwards.
                canvas.Scale(1, .16f);
                canvas.DrawCircle(0, 0, 1, paint);
                break;
            case ParticleShape.Paper:
                canvas.DrawRect(new(-.9f, -.5f * openness, .9f, .5f * openness), paint);
                break;
        }
    }

    private static SKShader Light() => SKShader.CreateRadialGradient(default, 1,
        [SKColors.White, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(40), SKColors.White.WithAlpha(0)], [0, .3f, .65f, 1], SKShaderTileMode.Clamp);
}
