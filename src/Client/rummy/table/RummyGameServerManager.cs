using cardGames.comm;

namespace rummy.comm;

/// <summary>The connection to the game server, with the commands of the rummy table.</summary>
public sealed class RummyGameServerManager : GameServerManager;
