using Engine;

namespace common;

/// <summary>The avatar controller as the common layer knows it.</summary>
public abstract class CommmonMAvatarController : Component
{
    public static CommmonMAvatarController Instance => Singles.Get<CommmonMAvatarController>();
}
