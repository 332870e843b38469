using System.Numerics;
using common;
using Engine;
using Gallery.bars;

namespace Client.Tests;

public sealed class CometTrailTests : IDisposable
{
    private readonly BarRun run = new();
    private readonly CometTrail pattern;
    private readonly CometEffectsController effects;

    public CometTrailTests()
    {
        var patterns = new Node(run.Root);
        pattern = new Node(patterns).Add<CometTrail>();
        pattern.templateName = "Coins";
        pattern.coinAmount = 5;
        pattern.unitDelay = .1;
        pattern.duration = 1;
        pattern.coinMidScale = 2;
        pattern.waypoints = [new(1000, 0)];
        effects = new(run.Root.Add<CoinTrails>(trails =>
        {
            trails.Patterns = patterns;
            trails.Enabled = false;
        }));
    }

    private List<Node> Coins => [.. run.Root.Children.Where(child => child.Get<CometTrail>() != null)];

    public void Dispose() => run.Dispose();

    [Fact]
    public void CoinsArriveOneByOneAndTheNextTrailReusesThem()
    {
        effects.CreateTrail("Coins", new(200, 300), new(900, 50), 0, run.Note("all"), run.Note("coin"));
        Assert.True(Vector2.Distance(new(200, 300), Coins[0].CanvasPosition) < .01);
        Assert.Equal("coin 1.0, coin 1.1, coin 1.2, coin 1.3, coin 1.4, all 1.4", run.TraceAfter(2));
        Assert.All(Coins, coin => Assert.True(Vector2.Distance(new(900, 50), coin.CanvasPosition) < .01));

        effects.CreateTrail("Coins", cometAmount: 2);
        Assert.Equal("", run.TraceAfter(.5));
        Assert.Equal((5, 2), (Coins.Count, Coins.Count(coin => coin.Active)));
        Assert.Contains(Coins, coin => Vector2.Distance(new(500, 0), coin.CanvasPosition) < 1 && coin.Scale.X > 1.99);
    }

    [Theory]
    [InlineData(PathType.Linear, new float[] { 500, 400, 1000, 0 }, 400)]
    [InlineData(PathType.CatmullRom, new float[] { 500, 400, 1000, 0 }, 400)]
    [InlineData(PathType.CubicBezier, new float[] { 1000, 0, 0, 400, 1000, 400 }, 300)]
    public void EachKindOfPathLeadsThroughItsMiddleToItsEnd(PathType kind, float[] points, float middleY)
    {
        pattern.pathType = kind;
        pattern.waypoints = [.. points.Chunk(2).Select(point => new Vector2(point))];
        effects.CreateTrail("Coins", cometAmount: 1);
        run.Host.Run(.5);
        Assert.True(Vector2.Distance(new(500, middleY), Coins[0].CanvasPosition) < 1);
        run.Host.Run(.6);
        Assert.True(Vector2.Distance(new(1000, 0), Coins[0].CanvasPosition) < 1);
    }

    [Fact]
    public void AStoppedCoinCarriesNothingOfItsLastFlight()
    {
        effects.CreateTrail("Coins", onUnitReached: run.Note("old"));
        run.Host.Run(.25);
        effects.DesroyAllEffects();
        Assert.DoesNotContain(Coins, coin => coin.Active);
        run.Host.Run(.25);
        effects.CreateTrail("Coins", cometAmount: 1, onTrailComplete: () =>
        {
            effects.DesroyAllEffects();
            effects.CreateTrail("Coins", cometAmount: 1, onTrailComplete: run.Note("third"));
        });
        Assert.Equal("third 2.5", run.TraceAfter(3));
        Assert.Equal(3, Coins.Count);
    }

    [Fact]
    public void AnUnknownTrailIsLoggedAndNothingFlies()
    {
        effects.CreateTrail("Gems");
        Assert.Contains("'Gems'", Assert.Single(run.Host.TakeErrors()).Text);
        Assert.Empty(Coins);
    }
}
