using common;

namespace Client.Tests;

public sealed class MaskBarTests : IDisposable
{
    private readonly BarRun run = new();
    private readonly List<float> reports = [];

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(new float[0], .6f, -1, "last 0.7, done 0.7")]
    [InlineData(new[] { 0, .25f, .5f, .75f }, .6f, -1, "0 0.7, minimum 0.9, 0.25 1.7, 0.5 2.7, last 2.7, done 3.1")]
    [InlineData(new[] { .25f, .5f, .75f, 1 }, .6f, -1, "minimum 0.9, 0.25 1.7, 0.5 2.7, last 2.7, done 4.1")]
    [InlineData(new[] { .25f, .5f, .75f, 1 }, 1, .6f, "minimum 0.9, 0.25 1.7, 0.5 2.7, 0.75 4.6, 1 5.6, last 5.6, done 6.6")]
    public void TheMaskWidensFromPointToPointAfterItsDelay(float[] points, float end, float slowAt, string trace)
    {
        var bar = OpenSliding(points, slowAt);
        bar.StartProgress(end, reports.Add, delay: .7f, minFill: .2f, segmentFillTime: 1,
            OnPassingMinFill: run.Note("minimum"), OnLastSegmentStart: run.Note("last"), onDone: run.Note("done"));
        Assert.Equal(trace, run.TraceAfter(8));
        Assert.Equal(end * 1000, bar.sliderMask.Width, .1);
        Assert.Equal(reports.Order(), reports);
        Assert.InRange(reports.Distinct().Count(), points.Length == 0 ? 1 : 100, 500);
    }

    [Fact]
    public void ARunWithinTheMinimumFillReportsUpToItsEndValue()
    {
        var bar = OpenSliding([0, .5f]);
        bar.StartProgress(.04f, reports.Add);
        run.Host.Run(1);
        Assert.Equal(50, bar.sliderMask.Width, .1);
        Assert.Equal(4, (int)(reports[^1] * 100));
        Assert.Equal(reports[^1], reports.Max());
    }

    [Fact]
    public void ANewRunFinishesTheOldOneAndNoActionRunsTwice()
    {
        var bar = OpenSliding([.25f, .5f, .75f, 1]);
        bar.StartProgress(.6f, reports.Add, segmentFillTime: 1, onDone: run.Note("first"));
        run.Host.Run(1.5);
        bar.StartProgress(.8f, reports.Add, segmentFillTime: 1, onDone: run.Note("second"));
        Assert.Equal("0.25 1.0, 0.5 1.5, first 1.5, 0.75 2.5, second 3.7", run.TraceAfter(6));
    }

    [Fact]
    public void TheSlidingFillSharesItsTimeOutOverThePoints()
    {
        var bar = run.Open<MaskedProgressBar>("""<MaskedProgressBar full_xPosition="500"><Node name="Fill" y="7"/></MaskedProgressBar>""");
        bar.Setup(0, PointsAt([0, .3f, .9f]));
        bar.StartProgress(.8f, reports.Add, delay: .5f, fillTime: 6, OnLastSegmentStart: run.Note("last"), onDone: run.Note("done"));
        Assert.Equal("0 0.5, 0.3 2.5, last 2.5, done 5.5", run.TraceAfter(6));
        Assert.Equal((400, 7, .8f), (bar.fill.X, bar.fill.Y, reports[^1]));
    }

    [Theory]
    [InlineData("<LoaderBar/>", "done 1.2")]
    [InlineData("""<DynamicLoader size="62 10" m_progress_image="Fill"><Node name="Fill"/></DynamicLoader>""", "done 1.4")]
    public void ALoadingBarGrowsByOneUnitAFrameAndEndsOnce(string template, string trace)
    {
        var bar = run.Open<LoadingBar>(template);
        bar.OnLoaderDone += run.Note("done");
        bar.UpdateWithAnim(.6f);
        bar.UpdateWithAnim(.3f);
        Assert.Equal("", run.TraceAfter(1.05));
        if (bar is LoaderProgressBar drawn)
            Assert.Equal(("60%", .6f), (drawn.PercentText.Content, drawn.DrawnBar.Amount));
        bar.UpdateWithAnim(1);
        Assert.Equal(trace, run.TraceAfter(2));
        bar.UpdateImmediate(1.2f);
        Assert.Equal("", run.TraceAfter(.1));
        if (bar is LoaderProgressBar full)
            Assert.Equal("100%", full.PercentText.Content);
    }

    private ProgressPoint[] PointsAt(float[] points) => [.. points.Select(point => new ProgressPoint(point, run.Note($"{point}")))];

    private SlidingMaskProgressBar OpenSliding(float[] points, float slowAt = -1)
    {
        var bar = run.Open<SlidingMaskProgressBar>("""<SlidingMaskProgressBar fullWidth="1000" slowFillTime="0.5"><Node name="SliderMask"/></SlidingMaskProgressBar>""");
        bar.Setup(0, PointsAt(points), slowAt);
        return bar;
    }
}
