using common.utils;
using Engine;

namespace Client.Tests;

public sealed class DateTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public DateTests() => rummy.Game.FixFormats();

    public void Dispose() => host.Dispose();

    private static TimeSpan Span(string text) => TimeSpan.ParseExact(text, "d\\.hh\\:mm\\:ss", null);

    [Theory]
    [InlineData("0.23:59:59", "23:59:59", "23:59:59", "23:59:59", "23:59:59", "59:59")]
    [InlineData("1.00:00:00", "1D 00:00:00", "1Day 00:00:00", "1 Day", "24:00:00", "00:00")]
    [InlineData("2.00:00:00", "2D 00:00:00", "2Days 00:00:00", "2 Days ", "48:00:00", "00:00")]
    [InlineData("2.00:00:01", "2D 00:00:01", "2Days 00:00:01", "2 Days ", "2 Days", "00:01")]
    [InlineData("2.11:59:00", "2D 11:59:00", "2Days 11:59:00", "2 Days ", "2 Days", "59:00")]
    [InlineData("2.12:00:00", "2D 12:00:00", "2Days 12:00:00", "2 Days ", "3 Days", "00:00")]
    public void RemainingTimes(string time, string mission, string full, string noTime, string hours, string minutes)
    {
        var ts = Span(time);
        Assert.Equal((mission, full, noTime, hours, minutes), (DateUtils.TimespanToDateMission(ts), DateUtils.TimespanToDate(ts),
            DateUtils.TimespanToDateNoTime(ts), DateUtils.TimespanTo48HoursDate(ts), DateUtils.TimeSpanToDateShort(ts)));
    }

    [Theory]
    [InlineData(0, "00:00:00", "00:00:00", "0m", "0 min")]
    [InlineData(89, "00:01:29", "00:01:29", "2m", "1 min")]
    [InlineData(149, "00:02:29", "00:02:29", "2m", "2 min")]
    [InlineData(3_599, "00:59:59", "00:59:59", "1h", "60 min")]
    [InlineData(5_400, "01:30:00", "01:30:00", "2h", "1.5 hrs")]
    [InlineData(86_399, "23:59:59", "23:59:59", "1d", "24 hrs")]
    [InlineData(86_400, "24:00:00", "1 Day", "1d", "1 day")]
    [InlineData(129_600, "36:00:00", "2 Days", "2d", "1.5 days")]
    [InlineData(212_400, "59:00:00", "2 Days", "2d", "2.5 days")]
    [InlineData(216_000, "60:00:00", "3 Days", "3d", "2.5 days")]
    public void Durations(int seconds, string clock, string clockOrDays, string rounded, string words) =>
        Assert.Equal((clock, clockOrDays, rounded, words), (DateUtils.ConvertSecondsToDate(seconds), DateUtils.ConvertSecondsToDateOrDays(seconds),
            DateUtils.FormatDuration(seconds), DateUtils.FormatDurationLong(seconds)));

    [Fact]
    public void TimesAreCountedFromTheDevicesClock()
    {
        host.Now = new(2026, 3, 1, 12, 0, 0, 250, TimeSpan.Zero);
        Assert.Equal((1_772_366_400, 1_772_366_400_250), (DateUtils.UnixTimestamp(), DateUtils.JavaTimestamp()));
        Assert.Equal(-60, DateUtils.TotalSeconds(DateUtils.UnixTimestamp() - 60));
        Assert.Equal(59, DateUtils.TotalSeconds(DateUtils.UnixTimestampToDate(DateUtils.UnixTimestamp() + 60)));
        Assert.Equal(DateUtils.UnixTimestamp() - 30_000 * 86_400L, DateUtils.GetUserTimeStampViaDaysFromReg(30_000));
        Assert.Equal("2026-03-01 12:00:00.250", DateUtils.ShowNowLongDate());
    }

    [Fact]
    public void UnixTimesGoOnAfter2038()
    {
        host.Now = new(2040, 1, 1, 0, 0, 0, TimeSpan.Zero);
        const long Now = 2_208_988_800;
        Assert.Equal((Now, Now), (DateUtils.UnixTimestamp(), DateUtils.DateToUnixTimestamp(host.Now.UtcDateTime)));
        Assert.Equal(60, DateUtils.TotalSeconds(Now + 60));
        Assert.Equal(host.Now.LocalDateTime, DateUtils.UnixTimestampToDate(Now));
    }

    private (Text Text, List<string> Told) Timer()
    {
        var text = new Node(host.Scenes.Open("Test", SceneContent.From(_ => { })).Root).Add<Text>();
        return (text, []);
    }

    [Fact]
    public void ACountdownShowsEverySecondAndThenTheEnd()
    {
        var (text, told) = Timer();
        text.Run(DateUtils.RunTimer(TimeSpan.FromSeconds(3), text, "in ", () => told.Add("end")));
        for (var left = 5.0; left > 0; left -= .0167)
        {
            if (told.LastOrDefault() != text.Content && told.LastOrDefault() != "end")
                told.Add(text.Content);
            host.Step(.0167);
        }
        Assert.Equal(["in 00:00:03", "in 00:00:02", "in 00:00:01", "in 00:00:00", "end"], told);
        text.Run(DateUtils.RunTimer(TimeSpan.FromSeconds(-1), text, "never", () => told.Add("at once")));
        Assert.Equal(("at once", "in 00:00:00"), (told[^1], text.Content));
    }

    [Fact]
    public void LongCountdownsAreRightAfterAnyPause()
    {
        var (text, told) = Timer();
        text.Run(DateUtils.RunTimer48Format(TimeSpan.FromHours(72), text, "", () => told.Add("48")));
        Assert.Equal("3 Days", text.Content);
        host.Step(30 * 3600);
        Assert.Equal("42:00:00", text.Content);
        host.Step(3600.5);
        Assert.Equal("41:00:00", text.Content);
        text.StopRoutines();
        text.Run(DateUtils.RunTimer72FormatTill(host.Now.LocalDateTime.AddDays(5), text, "", () => told.Add("72")));
        Assert.Equal("5 Days", text.Content);
        host.Step(2 * 86_400);
        Assert.Equal("72:00:00", text.Content);
        host.Step(.11);
        Assert.Equal("71:59:59", text.Content);
        host.Step(3 * 86_400);
        Assert.Equal(["72"], told);
    }
}
