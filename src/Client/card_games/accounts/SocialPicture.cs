using Engine;
using SkiaSharp;

namespace common.facebook;

/// <summary>A profile picture. Its memory is freed by the garbage collector, so any number of views can show it without giving it back.</summary>
/// <param name="Image">Null for the default picture.</param>
public sealed record SocialPicture(SKImage? Image)
{
    /// <summary>A silhouette, for pictures that are on their way or can't be had.</summary>
    public static SocialPicture Default { get; } = new(Image: null);

    public void ShowIn(Picture picture)
    {
        picture.Art = "avatar/figure/unknown";
        picture.Image = Image;
    }
}
