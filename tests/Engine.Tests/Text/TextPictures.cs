using SkiaSharp;

namespace Engine.Tests;

/// <summary>Square pictures for the names "1" and "coin".</summary>
internal sealed class TextPictures : IInlinePictures
{
    public List<(string Name, SKRect Place)> Drawn { get; } = [];

    public float? Ratio(string name) => name is "1" or "coin" ? 1 : null;

    public void Draw(SKCanvas canvas, string name, SKRect place, SKColorF tint) => Drawn.Add((name, place));
}
