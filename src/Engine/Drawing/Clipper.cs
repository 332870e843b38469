using System.Numerics;

namespace Engine;

/// <summary>Cuts its node and all below it to a shape.</summary>
public abstract class Clipper : Component
{
    /// <summary>Sets the clip; the canvas has the node's place and was saved before.</summary>
    protected internal abstract void Begin(Painter painter);

    /// <summary>Called with everything below drawn, before the canvas is restored.</summary>
    protected internal virtual void End(Painter painter) { }

    /// <summary>Whether something at this point of the node is still seen.</summary>
    protected internal abstract bool Shows(Vector2 point);
}
