using cardGames.models;
using cardGames.views;
using common;
using Engine;
using Gallery.rewards;

namespace Client.Tests;

public sealed class KavrelsBarTests : IDisposable
{
    private static readonly int[] Thresholds = [10, 20, 30];

    private readonly GameRun run = new();
    private readonly Node root;

    public KavrelsBarTests() => root = run.Host.Scenes.Open("Bar", SceneContent.From(_ => { })).Root;

    public void Dispose() => run.Dispose();

    private static string Badges(KavrelsProgressBar bar) => bar.Node.AllBelow<GoldKavrelView>()
        .Select(badge => badge.kavrelImage.Tint.Alpha < 1 ? "pale" : badge.kavrelImage.Art!.Split('-')[^1]).Join(" ");

    [Theory]
    [InlineData(0, 0, 0, -1, "gold pale pale")]
    [InlineData(1, 0, .033, -1, "gold pale pale")]
    [InlineData(9, 0, .3, -1, "gold pale pale")]
    [InlineData(10, 1, .333, .167, "pale gold pale")]
    [InlineData(15, 1, .5, .167, "pale gold pale")]
    [InlineData(22, 2, .733, .5, "pale pale gold")]
    [InlineData(26, 2, .867, -1, "pale pale gold")]
    [InlineData(32, 2, 1, -1, "pale pale gold")]
    [InlineData(1000, 2, 1, -1, "pale pale gold")]
    public void TheBarFillsUpToTheGapAndLeavesItsBadgeLit(int gap, int segment, double endValue, double slowingPoint, string badges)
    {
        var bar = run.Host.Templates.Find("KavrelsBar").Open<KavrelsProgressBar>(root);
        var end = KavrelsProgressBar.GetProportionalEndValue(Thresholds, gap);
        Assert.Equal(segment, KavrelsProgressBar.GetSegmentIndex(Thresholds, gap));
        Assert.Equal(endValue, end, precision: 3);
        Assert.Equal(slowingPoint, bar.GetSlowingPoint(Thresholds, gap), precision: 3);

        bar.Init(playerWon: true, Thresholds, [1, 1.5f, 3], gap, animate: true);
        bar.StartProgress(end + KavrelsProgressBar.Nudge, fillTime: 1.1f, delay: 0, minFill: 0, onDone: null);
        run.Host.Run(5);
        Assert.Equal(($"{gap}", badges, 0f), (bar.pointsCounter.text.Content, Badges(bar), bar.trail.Opacity));
    }

    [Fact]
    public void ATooltipThatIsSetUpAgainKeepsNothingOfTheLastTime()
    {
        var tooltip = run.Host.Templates.Find("KavrelsScores").Open<KavrelsAwardingSummaryTooltipView>(root);
        var minusHome = tooltip.minus.X;
        string Show(int player, int rival)
        {
            tooltip.Setup(new KavrelsDataContainer(SampleEnd.KavrelsMatch(), table: null, player, rival, is2ndPlace: false), avatarsData: null);
            return $"{tooltip.winnerIndicator.Content} {tooltip.loserPoints.Content}, minus {tooltip.minus.X - minusHome}, "
                + $"{(tooltip.pointsGap.Color == tooltip.gapLoseColor ? "red" : "green")} {tooltip.bar.pointsCounter.text.Content}, "
                + $"{(tooltip.bar.loseProgressBar.Active ? "grey" : "violet")} fill, {Badges(tooltip.bar)}";
        }

        Show(-5, 17);
        Assert.Equal("Rival (-5)Pt, minus -40, red 22, grey fill, pale grey pale pale", Show(-5, 17));
        Assert.Equal("You 20Pt, minus 0, green 30, violet fill, pale pale gold pale", Show(50, 20));
    }
}
