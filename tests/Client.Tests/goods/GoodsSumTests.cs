using common.ims.model;
using common.utils;

namespace Client.Tests;

public sealed class GoodsSumTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("""{"gTe":"C","quy":100},{"gTe":"C","quy":7}""", """{"gTe":"C","quy":50}""", "coins 150")]
    [InlineData("""{"gTe":"G","id":1,"quy":5},{"gTe":"G","id":2,"quy":1}""", """{"gTe":"G","id":1,"quy":3},{"gTe":"G","id":3,"quy":9}""", "coins 0, gems 1x8 2x1 3x9")]
    [InlineData("""{"gTe":"T","id":1,"quy":5}""", """{"gTe":"T","id":1,"quy":3}""", "coins 0, tickets 1x8")]
    [InlineData("""{"gTe":"PH","quy":2},{"gTe":"PH","quy":9}""", """{"gTe":"PH","quy":3}""", "coins 0, hearts 5")]
    [InlineData("""{"gTe":"AR","quy":3}""", """{"gTe":"AR","quy":4}""", "coins 0, no ads 7")]
    [InlineData("""{"gTe":"AR","quy":3}""", """{"gTe":"AR","quy":-1}""", "coins 0, no ads -1")]
    [InlineData("""{"gTe":"I","id":1},{"gTe":"BF","id":"A","quy":2}""", """{"gTe":"I","id":1},{"gTe":"BF","id":"A","quy":5}""", "coins 0, items 1 1, fake Ax7")]
    [InlineData("""{"gTe":"K","id":7,"quy":2,"cQy":5,"cMRy":3}""", """{"gTe":"K","id":8,"quy":5,"cQy":5,"cMRy":3}""", "coins 0, packs 0/0 5@3x7")]
    [InlineData("""{"gTe":"V","vae":10,"quy":1,"vTe":"C"}""", """{"gTe":"V","vae":10,"quy":0},{"gTe":"V","vae":20,"quy":1,"vTe":"P"},{"gTe":"V","vae":10,"quy":2}""", "coins 0, vouchers 10x3C 20x1P")]
    [InlineData("""{"gTe":"CD","id":1,"cDNe":"a"}""", """{"gTe":"CD","id":1,"cDNe":"b"},{"gTe":"CD","id":2}""", "coins 0, decks 1:a 2:")]
    [InlineData("""{"gTe":"BC"},{"gTe":"C","quy":1,"far":2}""", """{"gTe":"BM"}""", "coins 1")]
    public void ASumHoldsTheGoodsOfBothAndChangesNeither(string first, string second, string expected)
    {
        var (one, other) = (Goods.Parse($"[{first}]"), Goods.Parse($"[{second}]"));
        var before = (one.Describe(), other.Describe());
        var sum = one + other;
        Assert.Equal(expected, sum.Describe());
        Assert.Equal(before, (one.Describe(), other.Describe()));
        _ = sum + sum;
        Assert.Equal(expected, sum.Describe());
    }

    [Fact]
    public void CompactingFoldsEachKindAndKeepsTheAmountsOfCoins()
    {
        var goods = Goods.Parse("""
            [{"gTe":"C","quy":100},{"gTe":"C","quy":50},
             {"gTe":"BF","id":"A","quy":2},{"gTe":"BF","id":"B","quy":1},{"gTe":"BF","id":"A","quy":5},
             {"gTe":"K","id":1,"quy":1,"cQy":5,"cMRy":3},{"gTe":"K","id":2,"quy":2,"cQy":5,"cMRy":3},{"gTe":"K","quy":1,"cQy":6,"cMRy":3},
             {"gTe":"K","quy":1,"cQy":5,"cMRy":4},{"gTe":"K","quy":1,"cQy":6,"cMRy":3}]
            """);
        Assert.Equal("coins 100 50, packs 0/0 5@3x3 0/0 6@3x1 0/0 5@4x1 0/0 6@3x1, fake Ax7 Bx1", IMSGoodsListUtils.MinimizeGoods(goods).Describe());
    }

    [Fact]
    public void EqualPacksAreFoldedWithTheirQuantities()
    {
        var goods = Goods.Parse("""[{"gTe":"K","id":1,"quy":2,"cMRy":3},{"gTe":"K","id":2,"quy":1,"cMRy":3,"iJr":1},{"gTe":"K","id":3,"quy":5,"cMRy":3}]""");
        Assert.Same(goods.Packs, IMSGoodsList.MergePackModelsLists(goods));
        Assert.Equal("packs 1/1 0@3x7 2/1 0@3x1*", goods.Describe());
    }

    [Fact]
    public void RemovingAPackLeavesTheOneWithAnotherQuantity()
    {
        var packs = Goods.Parse("""[{"gTe":"K","quy":2},{"gTe":"K","quy":5}]""").Packs;
        packs.Remove(packs[1]);
        Assert.Equal(2, packs.Single().quantity);
    }

    [Theory]
    [InlineData(0, 3, PanelType.Goods_Small)]
    [InlineData(0, 4, PanelType.Goods_Large)]
    [InlineData(-5, 1, PanelType.Goods_Small)]
    [InlineData(10, 0, PanelType.Coins)]
    [InlineData(10, 3, PanelType.Coins_Goods_Small)]
    [InlineData(10, 4, PanelType.Coins_Goods_Large)]
    public void CoinsAndTheNumberOfGoodsChooseThePanel(long coins, int goods, PanelType panel) =>
        Assert.Equal(panel, new IMSGoodsList { Coins = [coins, 9], InventoryItems = [.. Enumerable.Range(1, goods)] }.GetCurrentItemType());

    [Theory]
    [InlineData("", GoodsListType.FakeGoods, 0)]
    [InlineData("""{"gTe":"T","id":1,"quy":1},{"gTe":"AR","quy":1}""", GoodsListType.RemoveAds, 0)]
    [InlineData("""{"gTe":"I","id":1},{"gTe":"K","cMRy":3},{"gTe":"K","cMRy":5,"iJr":1},{"gTe":"K","cMRy":5,"iJr":1}""", GoodsListType.Packs, 1)]
    [InlineData("""{"gTe":"K"},{"gTe":"K"}""", GoodsListType.Packs, 0)]
    public void TheBestPackOrElseTheFirstKindStandsForTheBundle(string entries, GoodsListType kind, int index) =>
        Assert.Equal((kind, index), (Goods.Parse($"[{entries}]").GetTypeFromGoods(out var at), at));
}
