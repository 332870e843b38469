using Engine.Tests;

namespace Client.Tests;

internal static class ScriptedGame
{
    /// <summary>Starts a game on the world's clock whose commands go to a scripted server. The script must answer at once.</summary>
    public static TestGame Join(this TestWorld world, LoopbackServer server) =>
        world.Join(configure: platform => platform with { Servers = new(server.Address, "127.0.0.1", 9) });
}
