using SkiaSharp;

namespace Engine;

/// <summary>The host's pictures in lines of text, by their names. They are small, and stay once they were shown.</summary>
internal sealed class InlinePictures(PictureStore store) : IInlinePictures, IDisposable
{
    // One hold keeps one size, so each text size has its own.
    private readonly Dictionary<(string Name, int Height), PictureHold> holds = [];
    private readonly PictureDraw draw = new();

    public float? Ratio(string name) => store.Has(name) && Hold(name, 0).Size is { Height: > 0 } size ? size.Width / size.Height : null;

    public void Draw(SKCanvas canvas, string name, SKRect place, SKColorF tint)
    {
        var hold = Hold(name, (int)MathF.Round(place.Height));
        var density = PixelGrid.ScaleAt(canvas.TotalMatrix, place.MidX, place.MidY) * place.Height / hold.Size.Height;
        if (hold.At(density) is { } image)
            draw.Draw(canvas, image, hold.Size, place, tint);
    }

    private PictureHold Hold(string name, int height)
    {
        if (!holds.TryGetValue((name, height), out var hold))
            holds[(name, height)] = hold = store.Hold(name);
        return hold;
    }

    public void Dispose()
    {
        foreach (var hold in holds.Values)
            hold.Dispose();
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
