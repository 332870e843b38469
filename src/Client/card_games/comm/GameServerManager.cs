using common;
using Engine;

namespace cardGames.comm;

/// <summary>Owns the connection to the game server.</summary>
public abstract class GameServerManager : Component
{
    public static GameServerManager Instance => Singles.Get<GameServerManager>();

    public event Action? Socket_Reconnected_Event;

    protected override void OnCreated() => Singles.First(this);

    public void TryReconnecting() => NotBuilt.Yet();

    public void RaiseReconnected() => Host.Raise(Socket_Reconnected_Event);
}
