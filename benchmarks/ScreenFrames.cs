using Gallery;
using LocalServer;
using static Benchmarks.Frames;

namespace Benchmarks;

/// <summary>What a frame of the full lobby and of full Contract and tile tables costs beside its bare drawing. GinTableFrames has the Gin table.</summary>
internal static class ScreenFrames
{
    public static void Print()
    {
        PrintLobby();
        PrintTable("Contract table", world => ContractRounds.SitDown(world));
        PrintTable("tile table", world => TileRounds.SitDown(world));
    }

    private static void PrintLobby()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = world.Launch(SamplePlayer.Device);
        game.Host.SetSize(Width, Height);
        game.RunToLobby();
        world.Run(5);
        PrintBesideDrawing(game, "lobby", static () => true);
    }

    private static void PrintTable<T>(string what, Func<TestWorld, (TestGame, T)> sitDown) where T : ContractRobot
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        world.Backend.Get<Tables>().Prepare("contract-full-table");
        var (game, robot) = sitDown(world);
        game.Host.SetSize(Width, Height);
        ContractRounds.PlayOnly(world, robot, ContractRounds.FullTableMoves);
        PrintBesideDrawing(game, what, static () => true);
    }
}
