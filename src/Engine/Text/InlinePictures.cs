using SkiaSharp;

namespace Engine;

/// <summary>The host's pictures in lines of text, by their names. They are small, and stay once they were shown; those of a bundle go with it.</summary>
internal sealed class InlinePictures : IInlinePictures, IDisposable
{
    // One hold keeps one size, so each text size has its own. So has each scale, roughly: texts that are shown larger and
    // smaller at the same time would otherwise take the picture from each other before it has arrived.
    private readonly Dictionary<(string Name, int Height, int Scale), (PictureFile File, PictureHold Hold)> holds = [];
    private readonly PictureDraw draw = new();
    private readonly PictureStore store;

    public InlinePictures(PictureStore store)
    {
        this.store = store;
        store.SourcesChanged += DropOutdated;
    }

    public float? Ratio(string name) => Hold(name, 0, 0)?.Size is { Height: > 0 } size ? size.Width / size.Height : null;

    public void Draw(SKCanvas canvas, string name, SKRect place, SKColorF tint)
    {
        var scale = PixelGrid.ScaleAt(canvas.TotalMatrix, place.MidX, place.MidY);
        if (Hold(name, (int)MathF.Round(place.Height), StepOf(scale)) is not { } hold)
            return;
        var density = scale * place.Height / hold.Size.Height;
        if (hold.At(density) is { } image)
            draw.Draw(canvas, image, hold.Size, place, tint);
    }

    /// <summary>Two steps double the scale. Very small ones share a step, because nobody sees their pictures.</summary>
    private static int StepOf(float scale) => (int)MathF.Round(2 * MathF.Log2(Math.Max(scale, .1f)));

    private PictureHold? Hold(string name, int height, int scale)
    {
        if (holds.TryGetValue((name, height, scale), out var known))
            return known.Hold;
        if (store.Find(name) is not { } file)
            return null;
        var hold = store.Hold(name);
        holds[(name, height, scale)] = (file, hold);
        return hold;
    }

    // Such a hold would keep its whole bundle in memory, and show the old picture in place of a newer one of that name.
    private void DropOutdated()
    {
        foreach (var (key, known) in holds)
        {
            if (store.Find(key.Name) == known.File)
                continue;
            known.Hold.Dispose();
            holds.Remove(key);
        }
    }

    public void Dispose()
    {
        store.SourcesChanged -= DropOutdated;
        foreach (var known in holds.Values)
            known.Hold.Dispose();
        draw.Dispose();
    }
}

/// <summary>Lets tags call pictures by their number in a list.</summary>
internal sealed class NumberedPictures(IInlinePictures all, string[] names) : IInlinePictures
{
    public float? Ratio(string name) => all.Ratio(Find(name));

    public void Draw(SKCanvas canvas, string name, SKRect place, SKColorF tint) => all.Draw(canvas, Find(name), place, tint);

    private string Find(string name) => int.TryParse(name, out var number) && number >= 0 && number < names.Length ? names[number] : name;
}
