using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common.collectibles;

namespace Client.Tests;

public sealed class AlbumTests : IDisposable
{
    private const string Goods = """{"gILt":[{"gTe":"C","quy":5}]}""";

    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    [Fact]
    public void AnAlbumFromTheListIsFilledLater()
    {
        var list = JsonNode.Parse("""{"aALt":[{"aId":1,"nAe":"Sea","tCs":20,"cCs":14,"nOPs":3,"aBc":1}],"rALt":[{"aId":2,"aBc":1}]}""");
        var album = Parser.ParseColleciblesActiveAlbums(list).Single();
        Assert.Equal((true, 3, false), (album.isAssignedByClientAlbum, album.numberOfPacks, Parser.ParseReactivationAlbums(list).Single().isAssignedByClientAlbum));
        Parser.ParseColleciblesAlbumData(JsonNode.Parse($$"""
            {"cDIl":3600,"cPDa":[{"pId":1},{"pId":2,"iJr":1,"eSs":10},{"pId":3,"iJr":1}],"cSDa":[{"sId":4,"cSGs":null,"cDa":[{"cId":5,"cOr":2}]},{"cSGs":{{Goods}} }]}
            """), album);
        Assert.Equal((1, 14, 2, run.Host.Now.ToUnixTimeSeconds() + 3600), (album.id, album.collectedNumberOfCards, album.numberOfPacks, album.cooldownEndDate));
        Assert.Equal(["", "coins 5"], album.sets.Select(set => set.prizes.Describe()));
        Assert.Equal(2, album.sets[0].setCards[0].counter);
    }

    [Fact]
    public void AGiftComesWithItsGoods()
    {
        var gift = Parser.ParseOpenGift(1, JsonNode.Parse($$"""{"cBe":5000000000,"cGp":4,"gGs":{{Goods}},"rGSL":[{{Goods}},{{Goods}}]}"""));
        Assert.Equal((5_000_000_000, 4, "coins 5", 2), (gift.coinBalanceAfter.Coins, gift.currentGiftPoints, gift.receivedGoods.Describe(), gift.remainingGoods.Count));
        Assert.Throws<JsonException>(() => Parser.ParseOpenGift(1, new JsonObject()));
        var pack = Parser.ParseOpenPack(1, 2, JsonNode.Parse("""{"ddLt":[{"cId":5,"new":1},{"cId":6}],"ssLt":[{"sId":4,"sts":"C"}]}"""));
        Assert.Equal([new CollectiblesDrawingData(5, 0, 0, true), new(6, 0, 0, false)], pack.collectiblesDrawingsData);
    }

    [Theory]
    [InlineData(1, -1)]
    [InlineData(1.5, 600)]
    public void ThePiggyBankIsBoostedForAWhile(float factor, int seconds)
    {
        var piggy = Parser.ParseUserPiggyData(JsonNode.Parse($$"""{"cBe":700,"cMEDe":600,"cMr":{{factor}},"cRLt":[[80,90]],"pGDt":[{"mXPe":50,"pGs":{{Goods}} }]}"""));
        Assert.Equal(run.Host.Now.UtcDateTime.AddSeconds(seconds), piggy.CoinsMultiplierEndDate);
        Assert.Equal(("coins 700", 90), (piggy.GoodsRanges[0].Goods.Describe(), piggy.CapReminderList[0][1]));
        ModelManager.Instance.SetPiggy(piggy);
        Assert.True(ModelManager.Instance.UpdatePiggy(Parser.ParseEndGamePiggyData(JsonNode.Parse("""{"pSe":1,"pTCs":5000000000}"""))));
        Assert.Equal(5_000_000_000, piggy.CoinsBalance);
    }
}
