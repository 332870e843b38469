using Gallery;

namespace Engine.Tests;

public sealed class LeakTests
{
    [Fact]
    public void ScreensThatAreDestroyedLeaveNothingBehind()
    {
        using var host = new HeadlessHost(192, 108);
        SampleGame.Start(host);
        var root = host.Scenes.Open("Screens", SceneContent.From(_ => { })).Root;
        // The layers that hold all others stay as long as the game.
        var screens = host.Templates.Names.Where(name => !name.StartsWith("layers/", StringComparison.Ordinal)).ToList();
        Assert.Empty(host.FindLeaks(() =>
        {
            foreach (var name in screens)
            {
                var screen = host.Templates.Open(name, root);
                host.Run(.05);
                host.Picture().Dispose();
                screen.Destroy();
                host.Step(.01);
            }
        }));
    }
}
