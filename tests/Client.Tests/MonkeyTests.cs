using LocalServer;

namespace Client.Tests;

/// <summary>A short run of "monkeys" in benchmarks.</summary>
public sealed class MonkeyTests
{
    [Theory]
    [InlineData("kavrels", "newcomer")]
    [InlineData("brisko", SamplePlayer.Device)]
    [InlineData("tessora", SamplePlayer.Device)]
    public void AfterRandomPressesAndKeysTheButtonsLeadBackToTheLobby(string brand, string device)
    {
        using var world = new TestWorld(seed: 1);
        var player = new MonkeyPlayer(world, device, brand, new Random(1));
        player.Romp(gameSeconds: 25);
        player.ComeBack();
        Assert.Empty(player.TakeFindings());
    }
}
