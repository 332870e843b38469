using cardGames;
using Gallery.topicals;
using LocalServer;

namespace Client.Tests;

public sealed class TimedEventTests : IDisposable
{
    private readonly TestWorld world = new(seed: 7);

    public void Dispose() => world.Dispose();

    [Fact]
    public void Debug()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.BeginEvent(points: 38);
        Assert.True(game.Do(() => NewTopicalsController.instance.IsActive));
    }
}
