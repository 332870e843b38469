using SkiaSharp;

namespace Engine;

/// <summary>
/// Gives a picture another look while a control is in some state. What somebody else sets meanwhile becomes the look to
/// go back to.
/// </summary>
internal sealed class StateFace(Picture picture)
{
    private string? art = picture.Art, shownArt = picture.Art;
    private SKColorF tint = picture.Tint, shownTint = picture.Tint;

    public Picture Picture => picture;

    /// <param name="other">Shown instead of the picture's own art; null for that.</param>
    /// <param name="light">Multiplies the picture's own colours; opacity is not touched.</param>
    public void Show(string? other, SKColorF light)
    {
        if (picture.Art != shownArt)
            art = picture.Art;
        picture.Art = shownArt = other ?? art;
        var now = picture.Tint;
        if (now.WithAlpha(1) != shownTint.WithAlpha(1))
            tint = now;
        picture.Tint = shownTint = new(tint.Red * light.Red, tint.Green * light.Green, tint.Blue * light.Blue, now.Alpha);
    }
}
