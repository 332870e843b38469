using System.Numerics;

namespace Engine;

/// <summary>Shows the children of its node in space: they lift, tilt and turn before a viewer at <see cref="Distance"/>.</summary>
[Element]
public sealed class Perspective : Component
{
    private float distance = 2000;

    /// <summary>From the viewer's eye to the node's plane, in canvas units. Smaller is steeper.</summary>
    public float Distance { get => distance; set { distance = Math.Max(1, value); Apply(); } }

    protected internal override void OnEnabled() => Apply();

    protected internal override void OnResized() => Apply();

    protected internal override void OnDisabled() => Node.Projection = null;

    private void Apply()
    {
        if (!IsRunning)
            return;
        var eye = Node.CurrentSize / 2;
        var matrix = Matrix4x4.Identity;
        matrix.M34 = -1 / distance;
        Node.Projection = Matrix4x4.CreateTranslation(-eye.X, -eye.Y, 0) * matrix * Matrix4x4.CreateTranslation(eye.X, eye.Y, 0);
    }
}
