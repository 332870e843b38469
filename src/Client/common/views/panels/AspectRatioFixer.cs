using System.Numerics;
using Engine;

namespace common;

/// <summary>Moves parts of a screen in windows that are higher than usual.</summary>
[Element]
public sealed class AspectRatioFixer : Component
{
    private const float FourToThree = 4f / 3, SixteenToTen = 1.6f;

    public float threashold = .02f;
    public Node[] objectsToAdjust = [];

    // Downwards, as all places.
    public float xOffset4_3_mode;
    public float yOffset4_3_mode = 167;
    public float xOffset16_10_mode;
    public float yOffset16_10_mode = 167;

    public bool Is43AspectRatio() => IsNear(FourToThree);

    protected override void OnCreated()
    {
        if (Is43AspectRatio())
            Move(new(xOffset4_3_mode, yOffset4_3_mode));
        else if (IsNear(SixteenToTen))
            Move(new(xOffset16_10_mode, yOffset16_10_mode));
    }

    private void Move(Vector2 by) => objectsToAdjust.Each(node => node.Position += by);

    private bool IsNear(float aspect) => MathF.Abs(Host.Root.Width / Host.Root.Height - aspect) <= threashold;
}
