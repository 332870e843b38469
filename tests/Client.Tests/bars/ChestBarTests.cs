using cardGames;
using common;
using Engine;
using static common.GenericProgressBar;

namespace Client.Tests;

public sealed class ChestBarTests : IDisposable
{
    private const string ByValue = nameof(GenericProgressBar);
    private const string ByOrder = nameof(StaticPlacementProgressBar);

    private readonly BarRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(ByValue, new[] { 10, 20, 40 }, 30, .75, "-150 0 300")]
    [InlineData(ByOrder, new[] { 10, 20, 40 }, 30, 5 / 6.0, "-100 100 300")]
    [InlineData(ByOrder, new[] { 10, 20, 40 }, 5, 1 / 6.0, "-100 100 300")]
    [InlineData(ByOrder, new[] { 10, 20, 40 }, 50, 1, "-100 100 300")]
    [InlineData(ByOrder, new[] { 0, 20, 40 }, 0, 1 / 3.0, "-100 100 300")]
    [InlineData(ByOrder, new int[0], 0, 0, "")]
    [InlineData(ByValue, new[] { 0 }, 0, 0, "-300")]
    public void PointsAndChestsFindTheirPlaces(string kind, int[] chests, int points, double share, string places)
    {
        var bar = Open(kind, chests);
        bar.InitSlider(0, 1, fillTime: 0);
        bar.SetProgression(points, CalculationType.Relative, shouldUpdateSlider: true);
        Assert.Equal(share, ShareOf(bar), 4);
        Assert.Equal(places, string.Join(' ', bar.Checkpoints.Select(chest => Math.Round(chest.checkpointGo!.X))));
    }

    [Theory]
    [InlineData(ByValue, "10 0.3, 20 0.6, end 1.0")]
    [InlineData(ByOrder, "10 0.4, 20 0.8, end 1.0")]
    public void TheFillTakesItsTimeAndReportsChestsOnItsWay(string kind, string trace)
    {
        var bar = Open(kind, 10, 20, 40);
        run.Host.Step(1.0 / 60);
        bar.InitSlider(0, 32, fillTime: .98f);
        bar.onProgressbarSliderChanged += _ => run.Note("end")();
        Assert.Equal(trace, run.TraceAfter(2));
        Assert.Equal(kind == ByOrder ? 40 : null, NewTopicalsController.instance._upcomingProgressBarCheckpoint?.progressBarValue);
    }

    [Theory]
    [InlineData(ByValue, 9.2f, true)]
    [InlineData(ByValue, 9, false)]
    [InlineData(ByOrder, 9.9f, true)]
    [InlineData(ByOrder, 9.6f, false)]
    public void AChestIsReachedJustBeforeItsPlace(string kind, float points, bool isReached)
    {
        Open(kind, 10, 100).InitSlider(0, points, fillTime: 0);
        Assert.Equal(isReached ? "10 0.0" : "", run.TraceAfter(.1));
    }

    [Fact]
    public void WithoutPointsAFreeChestIsReachedAndAPaidOneIsNot()
    {
        Open(ByOrder, 0, 20, 40).InitSlider(0, 0, fillTime: 0);
        Open(ByOrder, 10, 20, 40).InitSlider(0, 0, fillTime: 0);
        Assert.Equal("0 0.0", run.TraceAfter(.1));
    }

    [Fact]
    public void OneChangeReportsOneChestAndANewFillReplacesTheOld()
    {
        var bar = Open(ByValue, 10, 20, 100);
        bar.InitSlider(0, 50, fillTime: 0);
        Assert.Equal("10 0.0", run.TraceAfter(1));
        bar._fillTime = 1;
        bar.AddProgression(50, CalculationType.Relative, shouldUpdateSlider: true);
        run.Host.Run(.2);
        bar.ResetBar(resetProgression: true);
        Assert.Equal("20 1.0", run.TraceAfter(2));
        Assert.Equal(0, ShareOf(bar), .011);
    }

    [Theory]
    [InlineData(ByValue, "10 0.0")]
    [InlineData(ByOrder, "20 0.0")]
    public void OnlyTheBarByOrderSkipsCollectedChestsAndNoMarkerOutlastsItsList(string kind, string trace)
    {
        var bar = Open(kind, 5, 5, 7);
        bar.SetCheckpoints([Chest(10, 0) with { state = ProgressBarCheckpointState.Collected }, Chest(20, 1)]);
        bar.InitSlider(0, 20, fillTime: 0);
        Assert.Equal(trace, run.TraceAfter(.1));
        Assert.Equal(2, bar.Node.Children.Count(child => child.Name == "Marker"));
    }

    private static float ShareOf(GenericProgressBar bar) => bar.Node.Get<ProgressBar>()!.Amount;

    private ProgressBarCheckpoint Chest(int points, int order) =>
        new() { progressBarValue = points, orderID = order, checkpointTemplate = run.Define("Marker", "<Node/>") };

    private GenericProgressBar Open(string kind, params int[] chests)
    {
        var bar = run.Open<GenericProgressBar>($"""<ProgressBar view="{kind}" width="600"/>""");
        bar.onCheckpointReached += chest => run.Note($"{chest.progressBarValue}")();
        bar.SetCheckpoints([.. chests.Select(Chest)]);
        return bar;
    }
}
