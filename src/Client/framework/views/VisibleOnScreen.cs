using System.Numerics;
using Engine;
using Velmora.Bits.SharedAssets.Utilities;

namespace Velmora.Bits.SharedAssets;

/// <summary>Measures once a frame how much of its node lies on the canvas, against the area that the node had when it was created.</summary>
[Element]
public class VisibleOnScreen : Component
{
    /// <summary>A node that lies wholly on the screen may measure a hair less than 1 after a move.</summary>
    private const float RoundingError = 1e-4f;

    private float rectArea;

    /// <summary>The fraction from which the node counts as visible.</summary>
    public float visibilityThreshold = 1;

    public float visibilityOnScreen { get; private set; }

    public bool IsVisible => Node.IsActive && visibilityThreshold <= visibilityOnScreen + RoundingError;

    protected override void OnCreated() => rectArea = Node.GetScreenRect().Area();

    protected override void OnUpdate()
    {
        var rect = Node.GetScreenRect();
        var seen = Vector2.Max(Vector2.Zero, Vector2.Min(rect.max, Host.Root.Size) - Vector2.Max(rect.min, Vector2.Zero));
        visibilityOnScreen = rectArea > 0 ? seen.X * seen.Y / rectArea : 0;
    }
}
