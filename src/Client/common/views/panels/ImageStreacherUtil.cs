using System.Numerics;
using Engine;

namespace common;

/// <summary>Gives a background the size that was drawn for the window's shape. In other shapes it keeps its own.</summary>
[Element]
public sealed class ImageStreacherUtil : Component
{
    private const float Tolerance = .02f;

    public Vector2 bgSize16_9 = new(1920, 1080);
    public Vector2 bgSize16_10 = new(1920, 1200);
    public Vector2 bgSize4_3 = new(1920, 1440);
    public Vector2 bgSizeUltraWide = new(2340, 1277);

    protected override void OnCreated()
    {
        (float, Vector2)[] shapes = [(16f / 9, bgSize16_9), (1.6f, bgSize16_10), (4f / 3, bgSize4_3), (19.5f / 9, bgSizeUltraWide)];
        foreach (var (aspect, size) in shapes)
        {
            if (MathF.Abs(Host.Root.Width / Host.Root.Height - aspect) <= Tolerance)
                Node.Size = size;
        }
    }
}
