using SkiaSharp;

namespace Engine;

/// <summary>Somebody's use of a picture. Dispose it when that ends.</summary>
public sealed class PictureHold : IDisposable
{
    private readonly PictureStore store;
    private StoredPicture? picture;
    private Rendition? current;
    private Rendition? before;
    private SKSizeI asked;

    internal PictureHold(PictureStore store, string name, StoredPicture? picture)
    {
        this.store = store;
        this.picture = picture;
        Name = name;
        if (picture != null)
            store.OpenHolds++;
    }

    public string Name { get; }

    /// <summary>In canvas units; known at once, and empty for a missing picture.</summary>
    public SKSize Size => picture?.Size ?? SKSize.Empty;

    /// <summary>There is no such file, or it can't be decoded. The log says why.</summary>
    public bool IsMissing => picture is null or { IsBroken: true };

    /// <summary>There is something to draw.</summary>
    public bool HasArrived => current?.Image != null || before?.Image != null;

    /// <summary>The image in the size that is wanted now; null while it is being drawn.</summary>
    internal SKImage? ArrivedImage => current?.Image;

    internal long AskedAt { get; private set; }

    /// <summary>
    /// The picture for this many device pixels per canvas unit of its own size, or null before it has arrived. The first call
    /// has it drawn. After a later change the old one serves until the new size has stood for a moment.
    /// </summary>
    public SKImage? At(float density)
    {
        if (picture is null or { IsBroken: true })
            return null;
        var pixels = picture.PixelsAt(density);
        if (current == null)
        {
            asked = pixels;
            current = store.Use(picture, pixels);
        }
        else if (pixels != asked)
        {
            asked = pixels;
            AskedAt = store.AddRestless(this);
        }
        if (current.Image != null && before != null)
        {
            store.Release(before);
            before = null;
        }
        return current.Image ?? before?.Image ?? AnyImage(picture);
    }

    /// <summary>The size that was asked for last has come to stay.</summary>
    internal void Rest()
    {
        if (asked == current!.Pixels)
            return;
        var next = store.Use(picture!, asked);
        if (current.Image == null)
            store.Release(current);
        else
        {
            store.Release(before);
            before = current;
        }
        current = next;
        if (next.Image != null)
            store.ImagesChanged();
    }

    private static SKImage? AnyImage(StoredPicture picture)
    {
        SKImage? largest = null;
        foreach (var rendition in picture.Renditions)
        {
            if (rendition.Image is { } image && (largest == null || image.Width > largest.Width))
                largest = image;
        }
        return largest;
    }

    public void Dispose()
    {
        if (picture != null)
            store.OpenHolds--;
        store.Forget(this);
        store.Release(current);
        store.Release(before);
        current = before = null;
        picture = null;
    }
}
