using Velmora.Bits.SharedAssets;
using Velmora.Bits.SharedAssets.Utilities;

namespace Client.Tests;

/// <summary>The texts in which the framework differs from the game, or which the game doesn't have.</summary>
public sealed class FrameworkTextTests
{
    [Theory]
    [InlineData(-.5, "-01:-30:00", "-01:-30:00", "00:-30:00")]
    [InlineData(10, "10:00:00", "10:00:00", "10:00:00")]
    [InlineData(47.5, "47:30:00", "47:30:00", "1 Day")]
    [InlineData(48, "48:00:00", "48:00:00", "2 Days")]
    [InlineData(60, "2 Days", "60:00:00", "2 Days")]
    [InlineData(73, "3 Days", "4 Days", "3 Days")]
    public void DaysAreNotRoundedToTheNearest(double hours, string upTo48, string upTo72, string daysOrTime)
    {
        var ts = TimeSpan.FromHours(hours);
        Assert.Equal(
            (upTo48, upTo72, daysOrTime),
            (DateUtils.TimespanTo48HoursDate(ts), DateUtils.TimespanToHoursDate(ts), DateUtils.ConvertSecondsToDateOrDays((int)ts.TotalSeconds)));
    }

    [Theory]
    [InlineData(-5_000_000, "-5,000,000")]
    [InlineData(0, "0")]
    [InlineData(99_999, "99,999")]
    [InlineData(999_500, "1,000K")]
    [InlineData(1_234_567, "1.23M")]
    [InlineData(2_500_000_000, "2,500M")]
    public void AmountsHaveNoBillions(long amount, string text)
    {
        rummy.Game.FixFormats();
        Assert.Equal(text, FormatUtilsExtension.FormatAmount(amount));
    }

    [Fact]
    public void HalvesOfPercentagesGoToTheEvenNeighbour() =>
        Assert.Equal((6.2f, 12), (FormatUtilsExtension.FormatPercentage(.0625f, 1), FormatUtilsExtension.FormatRoundedPercentage(.125f)));

    [Theory]
    [InlineData("\uFEFF <a>R & D &amp; &lt;</a>\r\nrest", "<a>R &amp; D &amp; &lt;</a>")]
    [InlineData("no & tags", "no &amp; tags")]
    public void HandWrittenXmlIsCleaned(string raw, string cleaned) => Assert.Equal(cleaned, XmlUtilities.EncodeAmp(raw));
}
