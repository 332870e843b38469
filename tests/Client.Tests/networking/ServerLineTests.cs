using Gallery.networking;

namespace Client.Tests;

public sealed class ServerLineTests
{
    [Fact]
    public void ACutLineIsShownOnceAndANewOneBringsANewHand()
    {
        using var host = new StageHost(new ServerLineScene(), new Look());
        var line = host.Stage.Root.GetBelow<ServerLine>()!;
        host.Settle();
        Assert.Equal(10, line.Hand.Children.Count);
        foreach (var step in new[] { "Deal", "Cut", "Connect" })
        {
            host.Play(host.Stage.Find(step));
            host.Settle();
        }
        Assert.Equal(["Connected", "Disconnected", "Connected"], line.Events.Where(told => told.EndsWith("onnected")));
        Assert.Equal(10, line.Hand.Children.Count);
    }
}
