using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.comm;

namespace Client.Tests;

public sealed class GoodsParsingTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("""[]""", "")]
    [InlineData("""[{"gTe":"C","quy":100},{"gTe":"C","quy":50,"far":1.5}]""", "coins 100 50, factors 1.5")]
    [InlineData("""[{"gTe":"C","quy":"3000000000.9"},{"gTe":"C","quy":null},{"gTe":"C","quy":"many"}]""", "coins 3000000000 0 0")]
    [InlineData("""[{"gTe":"C","quy":1,"eDa":{"oc":200,"ac":40}}]""", "coins 200, more None 0% 0 games 40")]
    [InlineData("""[{"gTe":"AC","quy":10,"id":0},{"gTe":"AC","quy":20,"id":2}]""", "more Sum 10% 0 games 0")]
    [InlineData("""[{"gTe":"K","id":7,"quy":2,"cQy":5,"cMRy":3},{"gTe":"K","quy":"1","cQy":6,"cMRy":4,"iJr":1}]""", "packs 7/1 5@3x2 0/0 6@4x1*")]
    [InlineData("""[{"gTe":"V","vae":500,"quy":3,"vTe":"P"},{"gTe":"V","vae":500,"quy":0}]""", "vouchers 500x3P -1x0")]
    [InlineData("""[{"gTe":"I","id":9},{"gTe":"BF","id":4,"quy":2},{"gTe":"BF","id":"4","quy":5}]""", "items 9, fake 4x2 4x5")]
    [InlineData("""[{"gTe":"T","id":1,"quy":5},{"gTe":"G","id":2,"quy":6},{"gTe":"PH","quy":7},{"gTe":"AR","quy":-1}]""", "tickets 1x5, gems 2x6, hearts 7, no ads -1")]
    [InlineData("""[{"gTe":"CD","id":3,"cDNe":"\"Sunset\""},{"gTe":"BC"},{"gTe":"BM"}]""", "decks 3:Sunset, flags BC MGAP")]
    public void AGoodsArrayGivesItsBundle(string entries, string bundle) => Assert.Equal(bundle, Goods.Parse(entries).Describe());

    [Fact]
    public void UnknownGoodsAreSkippedWithAWarningAndMalformedOnesAreAnError()
    {
        Assert.Equal("coins 5", Goods.Parse("""[{"gTe":"X"},{"gTe":"c"},{},{"gTe":"C","quy":5}]""").Describe());
        Assert.Contains("unknown good type of type: X", common.LoggerController.Instance.GetListLog());
        Assert.Contains("5 at $[0]", Assert.Throws<JsonException>(() => Goods.Parse("[5]")).Message);
        Assert.Throws<JsonException>(() => CardGamesCommManager.Parser.ParsePODynamicContent(JsonNode.Parse("""{"gLt":{"gTe":"C"}}""")));
    }

    [Theory]
    [InlineData("""[{"gTe":"C","quy":5,"eDa":"200"}]""")]
    [InlineData("""[{"gTe":"CD","id":3,"cDASs":[]}]""")]
    [InlineData("""[{"gTe":"V","vae":5,"quy":1,"gVt":"K"}]""")]
    public void AWrongKindWithinAnEntryIsAnErrorToo(string entries) => Assert.Throws<JsonException>(() => Goods.Parse(entries));

    [Fact]
    public void VouchersEndWithTheSecondsLeftWhenTheAnswerIsRead()
    {
        var now = run.Host.Now.UtcDateTime;
        var goods = Goods.Parse("""
            [{"gTe":"V","id":"a","vId":"b","tLt":90,"vae":500,"quy":1,"gMe":"5","gVt":["K","M"],"gSVt":["W"],"min":10,"max":20,"iSl":1},
             {"gTe":"V","id":"a","vId":null,"tLt":0,"vae":500,"quy":1}]
            """);
        run.Host.Run(5);
        Assert.Equal([("b", now.AddSeconds(90)), ("a", now.AddYears(100))], goods.Vouchers.Select(group => (group.Vouchers[0].Id, group.EarliestExpireTime)));
        var filter = (rummy.models.RummyTableFilterData)goods.Vouchers[0].TableFilterData!;
        Assert.Equal((rummy.models.GameType.Contract, 10, 20, true), (filter.GameType, filter.MinBuyIn, filter.MaxBuyIn, filter.SpecialOnly));
        Assert.Equal([rummy.models.Variant.Kalooki51, rummy.models.Variant.Kalooki30], filter.PlayingVariants);
        Assert.Equal([rummy.models.SubVariant.C4P], filter.PlayingSubVariants);
    }

    [Fact]
    public void AnOfferPutsItsListsTogetherAndAChoiceKeepsThemApart()
    {
        var offer = CardGamesCommManager.Parser.ParsePODynamicContent(JsonNode.Parse("""
            {"gSLt":[[{"gTe":"C","quy":5}],[{"gTe":"I","id":3}]],"cot":4.99,"pMe":20}
            """));
        Assert.Equal(("coins 5, items 3", 4.99f, 20f), (offer.Goods.Describe(), offer.Cost, offer.PercentageMore));
        var choice = CardGamesCommManager.Parser.ParseMultipleGoodsLists(JsonNode.Parse("""
            {"gSLt":[[{"gTe":"C","quy":5},{"gTe":"C","quy":7},{"gTe":"BM"}],[]]}
            """));
        Assert.Equal(["coins 5", "coins 0"], choice.Select(Goods.Describe));
    }

    [Theory]
    [InlineData("""[{"gTe":"V","quy":2000000000}]""")]
    [InlineData("""[{"gTe":"V","quy":6000},{"gTe":"V","quy":6000}]""")]
    [InlineData("""[{"gTe":"K","quy":2000000000}]""")]
    [InlineData("""[{"gTe":"K","quy":1,"cQy":1e30}]""")]
    public void MoreThingsThanAnybodyCouldGetAreAnError(string entries) =>
        Assert.Contains("10000", Assert.Throws<JsonException>(() => Goods.Parse(entries)).Message);
}
