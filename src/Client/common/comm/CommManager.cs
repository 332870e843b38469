using Engine;

namespace common.comm;

/// <summary>The one place through which the game speaks with its web server.</summary>
public abstract class CommManager : Component
{
    private static readonly PerHost<CommManager?> first = new();

    public static CommManager? Instance => first.Value;

    protected override void OnCreated() => first.Value ??= this;

    public abstract ModelParser GetModelParser();
}
