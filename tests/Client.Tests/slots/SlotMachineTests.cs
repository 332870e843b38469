using Engine;
using sideGames;

namespace Client.Tests;

public sealed class SlotMachineTests : MessageRun
{
    [Fact]
    public void Opens()
    {
        var root = Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        SampleLobby.OpenOnStore(root);
        World.Step();
        Game.StartMachine(SideGames.Slot3);
        World.Run(1);
        Assert.NotNull(Game.FindMachine());
    }
}
