using common.comm;
using Velmora.Bits.IMS;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.SocketNetworking;
using static Gallery.framework.FrameworkGoodsScene;

namespace Client.Tests;

public sealed class FrameworkMessageTests
{
    [Fact]
    public void AMessageIsBuiltFromLooseValues()
    {
        var message = VelmoraMessages.Create("AB", "a", 16_777_217, 2.5f, 7L, true, new[] { 1, 2 }, new List<string?> { "x", null }, Decode("{}"), new SimpleParam(-1));
        message.AddMatrix([[1], [2, 3]]);
        Assert.Equal("[Message: code=AB, params=a,16777217,2.5,7,{1,2},{x,},{},-1,{{1},{2,3}}]", message.ToString());
        Assert.Equal("null params are invalid. index:1", Assert.Throws<NotSupportedException>(() => VelmoraMessages.Create("AB", "a", null)).Message);
    }

    [Fact]
    public void ReadersForgiveOnlyWhatTheyPromise()
    {
        var block = Decode("{3,,4}");
        Assert.Equal((9, 9, 9L), (block.TryGetInt(1, 9), block.TryGetInt(3, 9), block.TryGetLong(3, 9)));
        Assert.Throws<FormatException>(() => block.TryGetLong(1, 9));
        Assert.Throws<ArgumentOutOfRangeException>(() => block.TryGetInt(-1, 9));
        Assert.Equal([3L, 4L], block.ToLongList());
        Assert.Throws<FormatException>(() => block.AsIntList());
        Assert.Empty(Decode("{,}").AsIntList());
        Assert.False(block.IsComp(3));
        Assert.Throws<ArgumentOutOfRangeException>(() => new MMessage("AB", block.Params).IsFullComp(3));
    }

    [Theory]
    [InlineData("{100,900,{4,5},1.5,{{2,9,30},{},7},1}", "100-900 [4 5] x1.5 2:30 OnlySpecial")]
    [InlineData("{0,1,{,},1,,0}", "0-1 [] x1  NonSpecial")]
    [InlineData("{0,1,{4,x},1,{},2}", "0-1 [-1] x1  All")]
    public void ATablePlanIsReadByPosition(string block, string expected)
    {
        var config = TablePlanConfigModel.ParseTableConfiguration(Decode($"{{{block}}}")).Single();
        var events = string.Join(' ', config.gameEvents.Select(each => $"{each.gameEvent}:{each.itemValue}"));
        Assert.Equal(expected, $"{config.minBet}-{config.maxBet} [{string.Join(' ', config.tableList)}] x{config.itemsFactor} {events} {config.specialTableType}");
    }

    [Fact]
    public void InAppMessagesKnowTheirEventAndPrintWhatTheyLack()
    {
        var decision = new IMSDecision(1, 1, [], []);
        Assert.Same(new IMSEvent("25", [decision]), decision.ImsEvent);
        Assert.Equal("ID: 3\nValues: ExtPackageID: p extraData: x value: v\n\nDynamic: null", new IMSAction(3, [new("v", "p", "x")]).ToString());
        Assert.Equal(("Null", "{}\n{}"), (new IMSDynamicContent([], null, null).ToString(), new IMSDynamicContent(null, [[]], []).ToString()));
    }
}
