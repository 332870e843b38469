using Engine;

namespace common;

/// <summary>Removes its node after a time.</summary>
[Element]
public sealed class DestroyObj : Component
{
    public double timer = .5;

    protected override void OnStarted() => Delay(timer, Node.Destroy);
}
