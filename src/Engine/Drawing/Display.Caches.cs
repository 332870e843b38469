using System.Numerics;
using SkiaSharp;

namespace Engine;

// Draws the branch of a cached mask as one image, which is made again only when something in the branch has changed.
internal sealed partial class Display
{
    /// <summary>A larger branch is cached only if it fits into the window.</summary>
    private const int LargestCachedSide = 1024;

    /// <summary>Places count to a sixteenth of a pixel, so that the rounding errors of a moving branch are no change.</summary>
    private const float PlacesPerPixel = 16;

    /// <param name="begin">The index of the mask's first item.</param>
    /// <param name="end">The index of its last item.</param>
    /// <returns>False if the branch must be drawn item by item.</returns>
    private bool TryDrawCached(SKCanvas canvas, BranchCache cache, int begin, in SKMatrix device, out int end)
    {
        var node = items[begin].Node;
        for (end = begin + 1; items[end].Component != items[begin].Component; end++)
        {
            // Other visuals can change without a trace in the fingerprint, as a text does when an inline picture arrives.
            if (items[end].Component is not (Picture or Shape or Group or Mask { Art: null }))
                return false;
        }
        var matrix = device.PreConcat(node.CurrentWorld.Seen());
        var place = matrix.MapRect(new SKRect(0, 0, node.CurrentSize.X, node.CurrentSize.Y));
        var pixels = new SKSizeI((int)MathF.Round(place.Width), (int)MathF.Round(place.Height));
        var largest = Vector2.Max(new(LargestCachedSide), host.Root.CurrentSize * device.ScaleX + Vector2.One);
        if (!PixelGrid.IsUpright(matrix) || pixels.Width <= 0 || pixels.Height <= 0 || pixels.Width > largest.X || pixels.Height > largest.Y)
            return false;
        canvas.ResetMatrix();
        if (canvas.QuickReject(place))
            return true;
        if (!cache.HasSteadySize(pixels))
        {
            // If it stands still from now on, the next frame draws the image, which lies a little otherwise on the pixels.
            ((Mask)items[begin].Component).DrawAgain();
            return false;
        }
        var inner = device.PostConcat(SKMatrix.CreateTranslation(-place.Left, -place.Top));
        var image = cache.Find(Fingerprint(begin, end, inner));
        // The layers change together: until the last new picture is there, the old image stays.
        image ??= LacksPictures(begin, oldOnesServe: false) ? cache.Last : Render(cache, begin, end, inner);
        if (image == null)
            return false;
        var corner = PixelGrid.Snap(SKMatrix.Identity, place);
        canvas.DrawImage(image, corner.Left, corner.Top, SKSamplingOptions.Default);
        return true;
    }

    private SKImage? Render(BranchCache cache, int begin, int end, in SKMatrix device)
    {
        var outer = painter.Canvas;
        var place = device;
        var image = cache.Draw(painter.Gpu, host.DrawingThreads, canvas =>
        {
            painter.Canvas = canvas;
            DrawItems(canvas, begin, end, place, isClipped: false, cachedMask: begin);
        });
        painter.Canvas = outer;
        // The fingerprint is taken afterwards, because a picture takes hold of its image when it is first drawn.
        return image == null ? null : cache.Keep(image, Fingerprint(begin, end, device));
    }

    /// <summary>A hash of everything that decides how the items look.</summary>
    private int Fingerprint(int begin, int end, in SKMatrix device)
    {
        var hash = new HashCode();
        hash.Add(painter.Opacity);
        hash.Add(painter.Gpu?.Handle ?? 0);
        for (var i = begin; i < end; i++)
        {
            var (kind, node, component, _) = items[i];
            var size = node.CurrentSize;
            var matrix = device.PreConcat(node.CurrentWorld.Seen());
            hash.Add(HashCode.Combine(kind, component, component.IsOn, component.Redraws, (component as Picture)?.ArrivedImage));
            foreach (var corner in (ReadOnlySpan<SKPoint>)[new(0, 0), new(size.X, 0), new(0, size.Y)])
            {
                var seen = matrix.MapPoint(corner);
                hash.Add(HashCode.Combine((int)MathF.Round(seen.X * PlacesPerPixel), (int)MathF.Round(seen.Y * PlacesPerPixel)));
            }
        }
        return hash.ToHashCode();
    }
}
