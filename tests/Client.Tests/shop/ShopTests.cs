using System.Text.Json.Nodes;
using cardGames.comm;
using common;
using common.ims;
using common.ims.model;
using common.models;

namespace Client.Tests;

public sealed class ShopTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    [Fact]
    public void TheShopListsItsPackages()
    {
        var shop = Parser.ParseCashier(JsonNode.Parse("""
            {"ver":7,"vLt":{"exs":3600,"pon":"T","iVe":1},"trg":{"iEe":1},
             "pks":[{"pId":11,"cot":4.99,"tag":"B","dit":"20","aVe":{"vae":"a"},"gLt":[{"gTe":"C","quy":5000}]},{"tag":"C"},{"tag":"b"}]}
            """))!;
        Assert.Equal(("7", new IMSViewLimit(3600, "T", true), -1f), (shop.CashierVersion, shop.TimerData, shop.IntervalTimer));
        Assert.Equal((true, false), (shop.TrackImpressions, shop.TrackClicks));
        Assert.Equal(["11 4.99 20 a coins 5000 best", "  0   popular", "  0   "], shop.Cashier_packages.Select(Describe));
        Assert.Equal(0, Parser.ParseCashier(JsonNode.Parse("""{"iTv":0}"""))!.IntervalTimer);
        Assert.Null(Parser.ParseCashier(null));
    }

    [Fact]
    public void MarketingEventsHaveAShorterListWithOtherTags()
    {
        var shop = Parser.ParseCashierMES(JsonNode.Parse("""
            {"aPh":"own","src":"other","pks":[{"gTe":"C","quy":5000,"tag":1},{"gTe":"I","quy":5,"tag":"2"},{"tag":"B"}]}
            """))!;
        Assert.Equal("own", shop.Custom_bundle_path);
        Assert.Equal(["  0  coins 5000 popular", "  0  none best", "  0  none "], shop.Cashier_packages.Select(Describe));
    }

    private static string Describe(CashierItem item) =>
        $"{item.Id} {item.Price} {item.Bonus} {item.ImsActionValue?.Value} {(item.GoodsList == null ? "none" : item.GoodsList.Describe())} "
        + $"{(item.Best_value ? "best" : "")}{(item.Most_popular ? "popular" : "")}";

    [Fact]
    public void AWheelShowsItsTwelvePrizesInTheirOrder()
    {
        var prizes = Enumerable.Range(0, 12).Select(number => $$"""{"quy":{{number}}}""").ToList();
        SpinPo Read(int count) => Parser.ParseSpinPo(new IMSModelParser().ParseInteractionZone("1", (JsonObject?)JsonNode.Parse(
            $$"""{"acn":{"vas":[{"vae":"p","ePId":"x"}]},"dCt":{"cot":[{"fQy":2.5,"cot":1,"gLt":[{{prizes.Take(count).Join(",")}}]} ]} }""")));
        var full = Read(12);
        Assert.Equal([0, 3, 6, 7, 10, 4, 9, 1, 11, 5, 2, 8], full.Prizes!);
        Assert.Equal(new SpinPo(2.5f, 1, 11, "p", "x", full.Prizes), full);
        Assert.Equal(new SpinPo(2.5f, 1, 0, "p", "x"), Read(11));
        Assert.Equal(new SpinPo(), Parser.ParseSpinPo(new IMSModelParser().ParseInteractionZone("1", null)));
    }

    [Fact]
    public void TooltipsKnowTheirGoodsByNameAndVouchersByTheirId() => Assert.Equal(
        [GoodsListType.Vouchers, GoodsListType.Vouchers, GoodsListType.AdditionalCoins],
        Parser.ParseGoodsData(JsonNode.Parse("""{"goods":[{"id":"V","type":"Pack"},{"id":5,"type":"Unknown"},{"type":"Additional Coins"}]}"""))
            .Select(tooltip => tooltip.GoodsType));
}
