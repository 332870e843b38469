using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common.ims.views;
using Engine;

namespace Client.Tests;

/// <summary>The banners that offer several things or follow a contest.</summary>
public sealed class OfferBannerTests : MessageRun
{
    // Each panel says its name, and the small ones have room for six goods.
    private static readonly string panels = string.Concat(new[] { "Coins", "Coins_Goods_Large", "Coins_Goods_Small", "Goods_Large", "Goods_Small" }.Select(name =>
        $"""<Node name="{name}"><Text>{name}</Text><Text name="CostText"/><Node name="GV_Placeholder" size="300"><Node name="3X2_Grid"/></Node></Node>"""));

    private static string Goods(int count, string code) =>
        string.Join(',', Enumerable.Range(1, count).Select(id => $$"""{"gTe":"{{code}}","id":{{id}},"quy":1}"""));

    private IMSBannerView_v2 Place(string members)
    {
        Send("z", $""" "mTe":"B","lon":"X1",{members} """);
        var view = new Node(Host.Root, "Banner").Add<IMSBannerView_v2>(view => view.Location = "X1");
        AwaitContent();
        return view;
    }

    [Theory]
    [InlineData("TPO", 500, 0, "BF", "Coins")]
    [InlineData("TPO", 500, 3, "BF", "Coins_Goods_Small")]
    [InlineData("TPO", 500, 4, "BF", "Coins_Goods_Large")]
    [InlineData("TPO", 0, 3, "BF", "Goods_Small")]
    [InlineData("TPO", 0, 5, "BF", "Goods_Large")]
    [InlineData("TBO", 500, 2, "BF", "Coins_Goods_Small")]
    [InlineData("TBO", 500, 2, "K", "Coins")]
    [InlineData("PO", 500, 6, "BF", "Coins_Goods_Small")]
    [InlineData("PO", 500, 7, "BF", "Coins_Goods_Large")]
    [InlineData("PO", 0, 7, "BF", "Goods_Large")]
    public void TheGoodsChooseThePanel(string template, int coins, int goods, string code, string expected)
    {
        // Other grids than the table bonus have a letter in front.
        var grids = template == "TBO" ? panels : panels.Replace("3X2", "C_3X2");
        PutBundle("panels", $"""<Node><Node name="ItemsHolder"><Node name="Item_1"><Node name="Panels">{grids}</Node></Node></Node></Node>""");
        var list = string.Join(',', new[] { coins > 0 ? Coins500 : "", Goods(goods, code) }.Where(part => part != ""));
        var view = Place($""" "tId":"{template}",{From("panels")},{Selling((list, 20))} """);
        Assert.Equal(expected, TextsOf(view.Node.Find("Panels")!).Split(" | ")[0]);
        Host.TakeErrors();
    }

    [Fact]
    public void EachItemHasItsOwnPackageAndAClickBesideItsButtonBuysNothing()
    {
        PutBundle("items", """
            <Node size="900 100"><Shape fill="parent"/><Row name="ItemsHolder">
              <Node name="Item_1" size="200 90"><Node name="Panels"><Node name="Coins"><Button name="Button" label=""><Text name="CostText">?</Text></Button></Node></Node></Node>
              <Node name="Item_2" size="200 90"><Node name="Panels"><Node name="Coins"><Button name="Button" label=""><Text name="CostText">?</Text></Button></Node></Node></Node>
              <Node name="Item_3" size="200 90"><Node name="Panels"><Node name="Coins"><Text name="CostText">?</Text></Node></Node></Node>
            </Row></Node>
            """);
        var view = Place($""" "tId":"PO",{From("items")},{Selling((Coins500, 20), (Coins500, 20))} """);
        Assert.Equal("$0.99 | $1.99", TextsOf(view.Node));
        var asked = new List<string>();
        common.controllers.CashierController.Instance.PurchaseCanceled += asked.Add;
        Host.Click(view.Node.Middle with { X = view.Node.Middle.X + 250 });
        World.Run(.2);
        Assert.Empty(asked);
        Game.Press("$1.99");
        World.Run(.2);
        Assert.Equal(["p1"], asked);
        Host.TakeErrors();
    }

    [Fact]
    public void TheJackpotCountsUpToTheLatestFigureUntilTheContestEnds()
    {
        // It would bring the server's contests.
        ContestsController.Instance.DestroyNow();
        var contests = ModelManager.Instance.ContestsLists;
        contests.Clear();
        var contest = new Contest { Id = 1, Status = Contest.ContestStatus.Ongoing, Time_to_switch_status = World.Now.UtcDateTime.AddSeconds(100) };
        contest.SetContestJackpot(1_000, 1_600);
        contests.AddContestToList(contest);
        World.Run(20);
        var view = Place($$""" "tId":"BCO",{{From("banner-jackpot")}},"dCt":{"cot":[{}]} """);
        Assert.InRange(Jackpot(), 1_195, 1_210);
        World.Run(20);
        Assert.InRange(Jackpot(), 1_380, 1_410);
        World.Run(25);
        Assert.Equal(1_600, Jackpot());
        Assert.EndsWith("| 00:00:34", TextsOf(view.Node));
        var times = new HashSet<string>();
        for (var left = 36.0; left > 0; left -= .07)
        {
            World.Step(.07);
            times.Add(view.Node.Find("TimerText")!.Get<Text>()!.Content);
        }
        Assert.True(times.Count >= 34, $"A second was left out: {string.Join(' ', times)}");
        Assert.Equal("Contest | Contest ended \nMore are on the way!", TextsOf(view.Node));

        int Jackpot() => int.Parse(view.Node.Find("JackpotText")!.Get<Text>()!.Content.Replace("<sprite=1> ", "").Replace(",", ""));
    }
}
