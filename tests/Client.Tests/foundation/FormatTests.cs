using System.IO.Compression;
using cardGames.models;
using cardGames.utils;
using common.utils;
using Engine;

namespace Client.Tests;

public sealed class FormatTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public FormatTests() => rummy.Game.FixFormats();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(null, "", "", "", "")]
    [InlineData(0L, "0", "0", "0", "0")]
    [InlineData(-50_000L, "-50,000", "-50K", "-50,000", "-50,000")]
    [InlineData(9_999L, "9,999", "9999", "9,999", "9,999")]
    [InlineData(10_005L, "10,005", "10.01K", "10.01K", "10,005")]
    [InlineData(25_000L, "25,000", "25K", "25.00K", "25K")]
    [InlineData(99_999L, "99,999", "100K", "100.00K", "99,999")]
    [InlineData(150_500L, "151K", "150.5K", "150.50K", "150,500")]
    [InlineData(999_999L, "1,000K", "1000K", "1,000.00K", "999,999")]
    [InlineData(1_005_000L, "1.01M", "1.01M", "1.01M", "1005K")]
    [InlineData(1_550_000L, "1.55M", "1.55M", "1.55M", "1550K")]
    [InlineData(1_234_567_890L, "1.23B", "1.23B", "1.23B", "1,234,567,890")]
    [InlineData(2_550_000_000L, "2.55B", "2.55B", "2.55B", "2550M")]
    public void Amounts(long? amount, string price, string buyIn, string contestPrize, string rounded) =>
        Assert.Equal((price, buyIn, contestPrize, rounded),
            (FormatUtils.FormatPrice(amount), FormatUtils.FormatBuyIn(amount), FormatUtils.FormatContestPrize(amount), FormatUtils.FormatRoundedNumber(amount)));

    [Theory]
    [InlineData(-1_234, -1_234, "-1,234", "-1,234")]
    [InlineData(0, 0, "0", "0")]
    [InlineData(1_999, 1_990, "1.99K", "1K")]
    [InlineData(12_345, 12_300, "12.3K", "12K")]
    [InlineData(99_999, 99_900, "99.9K", "99K")]
    [InlineData(123_456, 123_000, "123k", "123k")]
    [InlineData(1_234_567, 1_230_000, "1.23M", "1M")]
    [InlineData(123_456_789, 123_000_000, "123M", "123M")]
    [InlineData(1_500_000_000, 1_500_000_000, "1.5B", "2B")]
    [InlineData(1_234_567_890_123, 1_230_000_000_000, "1230B", "1230B")]
    [InlineData(long.MaxValue, 9_220_000_000_000_000_000, "9220000000B", "9220000000B")]
    public void CutAmounts(long amount, long cut, string decimals, string whole) =>
        Assert.Equal((cut, decimals, whole), (FormatUtils.SignificantDigits(amount), FormatUtils.FormatBuyInRoundDown(amount), FormatUtils.ShortenedFormat(amount)));

    [Theory]
    [InlineData("1.2.3", 1_002_003, "1.2.3")]
    [InlineData("2.31.7.99", 2_031_007, "2.31.7")]
    [InlineData("4", 4_000_000, "4.0.0")]
    public void Versions(string version, int code, string back) =>
        Assert.Equal((code, back), (FormatUtils.VersionToVersionCode(version), FormatUtils.VersionCodeToVersion(code)));

    [Fact]
    public void AVersionWithWordsHasNoCode() => Assert.Throws<FormatException>(() => FormatUtils.VersionToVersionCode("1.2.3+build"));

    [Fact]
    public void Texts()
    {
        Assert.Equal("<sprite=1>1,234", FormatUtils.FormatBalanceWithCoinSprite(1234));
        Assert.Equal("1.5M <sprite=3>", FormatUtils.FormatBuyInWithCoinSprite(1_500_000, 3, addSpace: true, toTheLeft: false));
        Assert.Equal(("1,2,3", "", ","), (FormatUtils.FormatList(new[] { 1, 2, 3 }), FormatUtils.FormatList(Array.Empty<int>()), FormatUtils.FormatList(new[] { "" })));
        Assert.Equal("a=1,b=2", FormatUtils.FormatDictionary(new SortedDictionary<string, int> { ["a"] = 1, ["b"] = 2 }));
        Assert.Equal("Play 1 game, 3 games, 0 games or 7", string.Format(new PluralFormatProvider(), "Play {0:game;games}, {1:game;games}, {2:game;games} or {3}", 1, 3, 0, 7));
        var hand = new CardsList("2C0HAS2S");
        Assert.Equal(("AS,2S,0H,2C", "AS2S0H2C", "2C0HAS2S"), (CardGamesFormatUtils.FormatHand(hand), CardGamesFormatUtils.FormatHand(hand, null), hand.ToString()));
    }

    [Fact]
    public void JsonInMessagesCanBeCompressed()
    {
        var data = new MemoryStream();
        using (var gzip = new GZipStream(data, CompressionLevel.Optimal))
            gzip.Write("(\"ä\":1~\"b\":2)"u8);
        Assert.Equal("{\"ä\":1,\"b\":2}", FormatUtils.ConvertCompressedJSONChars(Convert.ToBase64String(data.ToArray())));
        Assert.Equal("{\"a\":1}", FormatUtils.ConvertCompressedJSONChars("(\"a\":1)"));
        Assert.Empty(host.TakeErrors());
        var broken = Convert.ToBase64String([0x1F, 0x8B, 1, 2, 3, 4]);
        Assert.Equal(broken, FormatUtils.ConvertCompressedJSONChars(broken));
        Assert.EndsWith(broken, Assert.Single(host.TakeErrors()).Text);
    }
}
