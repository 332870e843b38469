using common.comm;
using LocalServer;

namespace Client.Tests;

public sealed class ImpressionCommandTests
{
    [Fact]
    public void AnImpressionThatIsSentAsACommandIsListedWithTheEvents()
    {
        using var world = new TestWorld();
        world.Join(SamplePlayer.Device).LogIn();

        CommManager.Instance.TrackImpression("zone 7");
        world.Run(1);

        var listed = Assert.Single(world.Backend.Get<Events>().Latest, entry => entry.Name == "trackImsImpression");
        Assert.Equal("zone 7", listed.Parameters["mDa"]);
    }
}
