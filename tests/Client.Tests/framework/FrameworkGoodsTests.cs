using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Gallery.framework;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.Goods.Views;

namespace Client.Tests;

public sealed class FrameworkGoodsTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    /// <summary>JSON is written with single quotes here; a text that begins with a brace is a socket block.</summary>
    private static VelmoraGoodsList Parse(string goods) =>
        goods[0] == '[' ? FrameworkGoodsScene.Parse(goods.Replace('\'', '"')) : VelmoraGoodsParamsParser.ParseGoodsList(FrameworkGoodsScene.Decode(goods));

    private static string Describe(VelmoraGoodsList list) => string.Join(", ", list.Goods.Select(good => $"{good.Quantity} {good.TypeCode}#{good.ID}" + good switch
    {
        GoodBag bag => $" r{bag.Rarity}",
        GoodCollectiblePack pack => $" p{pack.PackId} a{pack.AlbumId} {pack.NumCardInPack}/{pack.MaxRarity}/{pack.MaxRarityNumCards}"
            + $" +{pack.NumberOfBonusCards}+{pack.RarityManiaBonus}{(pack.IsJoker ? " wild" : "")}",
        GoodVoucher voucher => $" for {voucher.EntryCost}",
        GoodCardDeckSkin deck => $" {deck.Name}:{deck.BundleAddress}{deck.InventoryViewAddr}{deck.GoodsViewAddr}{deck.InventoryTitleAddr}{deck.BackPlayerCards}",
        _ => "",
    }));

    [Theory]
    // A merged good moves to the end; another id or code doesn't merge.
    [InlineData("[{'gTe':'C','quy':100},{'gTe':'T','id':1,'quy':2},{'gTe':'C','quy':'50'}]", "{{C,100},{T,2,1},{C,50,}}", "2 T#1, 150 C#0")]
    [InlineData("[{'gTe':'I','id':1,'quy':1},{'gTe':'I','id':2,'quy':1},{'gTe':'BF','id':1,'quy':1}]", "{{I,1,1},{I,1,2},{BF,1,1}}", "1 I#1, 1 I#2, 1 BF#1")]
    [InlineData("[{'gTe':'E','quy':1},{'gTe':'G','quy':9007199254740992}]", "{{E,1},{G,9007199254740992}}", "9007199254740993 G#0")]
    [InlineData("[{'gTe':'c','quy':1},{'gTe':'ZZ'},7,{'gTe':'BM'}]", "{{c,1},{ZZ},{BM}}", "")]
    [InlineData("[{'gTe':'AC','quy':999,'eDa':{'oc':2000000000,'ac':2000000000}},{'gTe':'AC','id':1,'quy':9}]", "{{AC,4000000000},{AC,0,1}}", "4000000000 AC#0, 0 AC#1")]
    [InlineData("[{'gTe':'B'},{'gTe':'D'},{'gTe':'MR'},{'gTe':'PR'},{'gTe':'CB'},{'gTe':'BR'},{'gTe':'B','id':3,'quy':2}]",
        "{{B,0,-1},{D,0,-1},{MR,0,-1},{PR,0,-1},{CB,0,-1},{BR,0},{B,2,3}}", "0 B#-1, 0 D#-1, 0 MR#-1, 0 PR#-1, 0 CB#-1, 0 BR#0, 2 B#3")]
    // Bags, packs and vouchers merge in their place, and boxes never do.
    [InlineData("[{'gTe':'CT','id':4,'quy':1,'ter':2},{'gTe':'CT','id':4,'quy':1,'ter':3},{'gTe':'CT','id':4,'quy':5,'ter':2}]",
        "{{CT,1,9,4,2},{CT,1,9,4,3},{CT,5,9,4,2}}", "6 CT#4 r2, 1 CT#4 r3")]
    [InlineData("[{'gTe':'K','id':7,'quy':3,'cQy':5,'cMRy':4,'qCMRy':2,'nCb':6,'rMb':8},{'gTe':'K','id':7,'quy':1,'cMRy':4,'iJr':1},{'gTe':'K','id':7,'quy':2,'cMRy':4,'iJr':2}]",
        "{{K,3,5,4,2,1,7,6,8},{K,1,,4,,1,7,,,1},{K,2,,4,,1,7}}", "5 K#7 p7 a1 5/4/2 +6+8, 1 K#7 p7 a1 0/4/0 +0+0 wild")]
    [InlineData("[{'gTe':'K','quy':1}]", "{{K,1}}", "1 K#0 p0 a0 0/0/0 +0+0")]
    [InlineData("[{'gTe':'V','id':5,'vId':9,'quy':3,'vae':500},{'gTe':'V','id':8,'quy':1,'vae':500},{'gTe':'V','id':9,'quy':2,'vae':500}]",
        "{{V,3,9,500},{V,1,8,500},{V,2,9,500}}", "5 V#9 for 500, 1 V#8 for 500")]
    [InlineData("[{'gTe':'V','quy':1,'dFr':{'gVt':['A','B']}},{'gTe':'V','quy':1,'dFr':{'gVt':['B','A']}},{'gTe':'V','quy':1,'dFr':{'gVt':['A']}}]",
        "{{V,1,0,0,{A,B}},{V,1,0,0,{B,A}},{V,1,0,0,{A}}}", "2 V#0 for 0, 1 V#0 for 0")]
    [InlineData("[{'gTe':'LB','id':1,'quy':1},{'gTe':'LB','id':1,'quy':1}]", "{{LB,1,1},{LB,1,1}}", "1 LB#1, 1 LB#1")]
    [InlineData("[{'gTe':'CD','id':2,'quy':5,'cDNe':'\\'Silk\\'','cDASs':{'bue':'a','iny':'b','gVw':'c','tie':'d','cDOBSe':'e'}},{'gTe':'CD','id':2,'cDNe':'Other'}]",
        null, "1 CD#2 Silk:abcde")]
    public void BothFormsGiveTheSameGoods(string json, string? block, string expected)
    {
        Assert.Equal(expected, Describe(Parse(json)));
        if (block != null)
            Assert.Equal(expected, Describe(Parse(block)));
    }

    [Theory]
    [InlineData("[{'gTe':'C','quy':1},{'quy':1}]", typeof(JsonException))]
    [InlineData("[{'gTe':'C','id':2147483648}]", typeof(JsonException))]
    [InlineData("[{'gTe':'C','quy':9223372036854775808}]", typeof(JsonException))]
    [InlineData("[{'gTe':'K','quy':2147483648}]", typeof(JsonException))]
    [InlineData("[{'gTe':'C','quy':'many'}]", typeof(JsonException))]
    [InlineData("[{'gTe':'CD','id':1}]", typeof(JsonException))]
    [InlineData("[{'gTe':'CD','cDNe':'Silk','cDASs':{'bue':'a'}}]", typeof(JsonException))]
    [InlineData("{{C}}", typeof(ArgumentOutOfRangeException))]
    [InlineData("{{LB,1}}", typeof(ArgumentOutOfRangeException))]
    [InlineData("{{C,1},C}", typeof(InvalidCastException))]
    [InlineData("{{V,1,1,}}", typeof(FormatException))]
    [InlineData("{{CD,1,1}}", typeof(NotSupportedException))]
    public void OneBadItemFailsTheWholeList(string goods, Type error) => Assert.Throws(error, () => Parse(goods));

    [Fact]
    public void ListsOfListsKeepTheirFlagsApart()
    {
        var json = JsonNode.Parse("""[[{"gTe":"BC"},{"gTe":"C","quy":5}], {"gTe":"T"}, [{"gTe":"BM"}]]""")!.AsArray();
        foreach (var lists in new[] { VelmoraGoodsJsonParser.ParseMultipleGoodsLists(json), ParseBlocks("{{{BC},{C,5}},{{BM}}}") })
            Assert.Equal([(5L, false, true), (0L, true, false)], lists.Select(list => (list.GetGoodsCoinsValue(), list.MGAP, list.PurchaseMission)));
        Assert.Empty(ParseBlocks("{{},}"));
        Assert.Throws<InvalidCastException>(() => ParseBlocks("{{{C,5}},7}"));

        static List<VelmoraGoodsList> ParseBlocks(string block) => VelmoraGoodsParamsParser.ParseMultipleGoodsLists(FrameworkGoodsScene.Decode(block));
    }

    [Fact]
    public void AVoucherKnowsItsEndAndItsTables()
    {
        var now = run.Host.Time.Now;
        var json = Parse("[{'gTe':'V','tLt':90.5,'dFr':{'iSl':1,'gMe':'G','min':100,'max':900,'gVt':['A'],'sGVt':['S'],'gSVt':['X']}}]").GetGood<GoodVoucher>()!;
        Assert.Equal((now.AddSeconds(90.5).UtcDateTime, null), (json.ExpiryDateTime, json.VoucherType));
        Assert.Equal(new() { IsSpecialOnly = true, GameModeType = "G", MinBuyIn = 100, MaxBuyIn = 900, Variants = ["A"], SubVariants = ["S"] }, json.TableFilterData);
        var socket = Parse("{{V,1,1,500,,{S,T},{G}}}").GetGood<GoodVoucher>()!;
        Assert.Equal((now.UtcDateTime.AddYears(100), ""), (socket.ExpiryDateTime, socket.VoucherType));
        Assert.Equal(new() { GameModeType = "G", SubVariants = ["T", "S"] }, socket.TableFilterData);
    }

    private VelmoraGoodView Show(string item, float pictureDelay = 0)
    {
        var view = run.Host.Templates.Open<VelmoraGoodView>(run.Host.Root);
        view.Init(Parse($"[{item}]"), new FrameworkGoodsScene.SamplePictures(pictureDelay), 0);
        return view;
    }

    private static string Seen(VelmoraGoodView view) =>
        string.Join(' ', view.Node.AllBelow<Visual>(onlyActive: true).Where(visual => visual.Enabled).Select(visual => (visual as Text)?.Content ?? ((Picture)visual).Art));

    [Theory]
    [InlineData("{'gTe':'C','quy':250000}", "coins-2 250K")]
    [InlineData("{'gTe':'E','quy':250000}", "gems-2 250,000")]
    [InlineData("{'gTe':'T','quy':1}", "goods-ticket")]
    [InlineData("{'gTe':'T','quy':1200}", "goods-ticket X1,200")]
    [InlineData("{'gTe':'V','quy':2,'vae':100000}", "voucher-classic 100K X2")]
    [InlineData("{'gTe':'V','quy':1,'vae':500,'vTe':'P'}", "voucher-party")]
    [InlineData("{'gTe':'K','quy':1200,'cMRy':2,'cQy':4}", "album-pack-2 badge-dark-kavrels 4 X1200")]
    [InlineData("{'gTe':'K','cMRy':6}", "album-pack-3")]
    [InlineData("{'gTe':'K','cMRy':0,'iJr':1}", "album-wild-4")]
    [InlineData("{'gTe':'K','cMRy':6,'iJr':1}", "album-wild-6")]
    [InlineData("{'gTe':'CT','quy':2,'ter':9}", "quest-bag-3 2")]
    [InlineData("{'gTe':'BF','id':40,'quy':2}", "supper-bomb X2")]
    [InlineData("{'gTe':'BF','id':7}", "goods-other")]
    [InlineData("{'gTe':'I'}", "icon-crown")]
    [InlineData("{'gTe':'CD','cDNe':'Silk','cDASs':{'bue':'','iny':'','gVw':'card-back-2','tie':'','cDOBSe':''}}", "card-back-2 Silk")]
    public void AGoodShowsItsOwnFaceAndNoOther(string item, string expected) => Assert.Equal(expected, Seen(Show(item)));

    [Fact]
    public void ACodeWithoutAFaceShowsNothingAndSaysSo()
    {
        Assert.Equal("", Seen(Show("{'gTe':'D','quy':2}")));
        Assert.Equal("View of type code D is not supported", run.Host.TakeErrors().Single().Text);
    }

    [Fact]
    public void ALatePictureIsShownUnlessItsViewHasGone()
    {
        var view = Show("{'gTe':'BF','id':40}", pictureDelay: 1);
        Assert.Equal("goods-other", Seen(view));
        run.Host.Run(1.1);
        Assert.Equal("supper-bomb", Seen(view));
        Assert.Empty(run.Host.FindLeaks(() =>
        {
            Show("{'gTe':'BF','id':41}", pictureDelay: .1f).Node.Destroy();
            run.Host.Run(.2);
        }));
    }
}
