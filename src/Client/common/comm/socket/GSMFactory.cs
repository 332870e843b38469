using Engine;

namespace common.comm;

/// <summary>Lets views reach the game's <see cref="GameServerManager"/> without knowing the game.</summary>
public abstract class GSMFactory : Component
{
    public static GSMFactory Instance => Singles.Get<GSMFactory>();

    public abstract GameServerManager GetManager();

    protected override void OnCreated() => Singles.Newest(this);
}
