using System.Numerics;
using cardGames;
using common;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using Gallery.popups;
using LocalServer;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class GoodsViewTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly Node root;
    private readonly GoodsListView grid;

    public GoodsViewTests()
    {
        game = world.Join(SamplePlayer.Device);
        root = game.Host.Scenes.Open("Goods", SceneContent.From(_ => { })).Root;
        grid = game.Host.Templates.Open<GoodsListView>(root);
    }

    public void Dispose() => world.Dispose();

    private static string[] Cells(Node view) =>
        [.. view.AllBelow<GoodsListItemView>(onlyActive: true).Select(cell => $"{cell.Kind} {Texts(cell.Node)}".Trim())];

    private static string Texts(Node node) => node.AllBelow<Text>(onlyActive: true).Select(text => text.Content).Where(text => text != "").Join("|");

    private void Show(IMSGoodsList goods, int columns = 6, int rows = 1, GoodsListView.DisplayMode? mode = null) =>
        grid.InitGoodsListView(goods, default, columns, rows, centerMode: true, activeTooltip: true, displayMode: mode);

    private string[] Rows() => [.. grid.Node.AllBelow<TooltipGoodsItem>().Select(row => $"{row.m_title.Content}: {row.m_subtitle.Content}")];

    [Fact]
    public void AGridShowsWhatFitsByPriorityAndLeavesTheBundleAlone()
    {
        var goods = new IMSGoodsList
        {
            Packs = { SampleGoods.Pack(2, quantity: 3), SampleGoods.Pack(5) },
            Vouchers = { SampleGoods.Vouchers(100), SampleGoods.Vouchers(300, count: 2), SampleGoods.Vouchers(200) },
            InventoryItems = { 987654 },
            AdditionalCoins = { new() { Value = 50 } },
            FakeGoods = { new("2", 4), new("", 1), new("1", 1) },
        };
        var before = goods.Describe();
        Show(goods, columns: 3, rows: 2);
        Show(goods, columns: 3, rows: 2);
        Assert.Equal(["Packs 6|min 1", "Packs 3|min 1|x3", "Vouchers 100", "Vouchers 300|x2", "Vouchers 200", "FakeGoods x4"], Cells(grid.Node));
        Assert.Equal(before, goods.Describe());
        Assert.Equal(2, game.Host.TakeErrors().DistinctBy(error => error.Text).Count());
    }

    [Theory]
    [InlineData("C_3X1_Grid", "-100 0, 100 0")]
    [InlineData("L_3X1_Grid", "-200 0, 0 0")]
    [InlineData("C_3X2_Grid", "-200 0, 0 0")]
    [InlineData("L_3X2_Grid", "-200 -100, 0 -100")]
    [InlineData("C_1X2_Grid", "0 -100, 0 100")]
    public void ThePlaceholderNamesTheGridAndThePriority(string name, string places)
    {
        var placeholder = new Node(root) { Size = new(600, 400) };
        _ = new Node(placeholder, name);
        _ = new Node(new Node(placeholder, "Priority"), "MiniGameGems");
        grid.InitGoodsListView(new() { RemoveAds = { new(7) }, MiniGameGems = { new(1, 9) } }, placeholder, activeTooltip: false);
        Assert.Equal(["MiniGameGems 9x", "RemoveAds 7 days"], Cells(grid.Node));
        Assert.Equal(places, grid.ItemsHolder.Children.Select(cell => $"{cell.X} {cell.Y}").Join(", "));
    }

    [Theory]
    [InlineData(3, 0, false, "album-pack-3")]
    [InlineData(3, 2, false, "album-pack-3-boom")]
    [InlineData(5, 0, true, "album-wild-5")]
    [InlineData(2, 0, true, "album-pack-1")]
    public void APackHasThePictureOfItsKind(int rarity, int bonusCards, bool isWild, string art)
    {
        Show(new() { Packs = { new(maxRarity: rarity, numberOfBonusCards: bonusCards, isJoker: isWild) } });
        Assert.Equal(art, grid.ItemsHolder.GetBelow<Picture>(onlyActive: true)!.Art);
    }

    [Theory]
    [InlineData(12, "Packs 4|LVL 13")]
    [InlineData(13, "Packs 4|min 1")]
    public void APackNamesTheLevelOfTheAlbumsToWhoHasNotReachedIt(int level, string cell)
    {
        game.LogIn().User.SetLevel(level, 10, 0, updateView: false);
        Show(new() { Packs = { SampleGoods.Pack(3) } });
        Assert.Equal([cell], Cells(grid.Node));
    }

    [Theory]
    [InlineData(4, false)]
    [InlineData(5, true)]
    public void ATicketIsMarkedOnlyIfItFindsNoRoomAlsoWhenThePlayerHasIt(long before, bool isMarked)
    {
        MiniGameModel.Instance.MainCurrencyMaxCapacity = 5;
        MiniGameModel.Instance.SetTickets(before);
        var goods = new IMSGoodsList { MiniGameTickets = { new(1, 1) } };
        Assert.Equal(isMarked, IsMarked());
        goods.GiveToPlayer(balance: null);
        Assert.Equal((5, isMarked), (MiniGameModel.Instance.MainCurrency.balance, IsMarked()));

        bool IsMarked()
        {
            Show(goods);
            return grid.Node.AllBelow<GoodsListItemView>(onlyActive: true).Single().m_minigameTicketsFullText!.Node.Active;
        }
    }

    [Fact]
    public void ABundleGetsItsPanelAndGridAlsoAfterAnother()
    {
        var view = game.Host.Templates.Open<GoodsListPanelsView>(root);
        (long Coins, int Goods, bool FromClient, string Expected)[] cases =
        [
            (0, 3, false, "Goods_Small 3x1 3"), (500, 0, false, "Coins x 0"), (500, 5, true, "Coins_Goods_Large 6x1 5"), (500, 7, false, "Coins_Goods_Large 7x1 7"),
            (500, 2, true, "Coins_Goods_Small 3x1 2"), (0, 9, true, "Goods_Large 4x2 8"), (0, 5, false, "Goods_Large 4x2 5"), (0, 0, false, "Goods_Small x 0"),
        ];
        foreach (var (coins, count, fromClient, expected) in cases)
        {
            view.SetData(new() { CoinsValue = coins, TopicalHearts = [.. Enumerable.Range(1, count)] }, showTooltip: true, fromClient, dontReduceSize: false);
            var shown = view.Node.AllBelow<GoodsListView>().SingleOrDefault();
            Assert.Equal(expected, $"{view.m_panel.Single(panel => panel.Active).Name} {shown?.NumCols}x{shown?.NumRows} {Cells(view.Node).Length}");
        }
    }

    [Fact]
    public void TheTooltipExplainsEveryKindAndAClickBesideItClosesIt()
    {
        game.LogIn();
        game.LoadWardrobe();
        var goods = SampleGoods.Kinds();
        goods.Packs.Add(new(quantity: 1, maxRarity: 6, isJoker: true));
        goods.RemoveAds.Add(new(RemoveAds.PERMANENT_DURATION));
        Show(goods, mode: new() { m_topPackOnly = true });
        Assert.Single(Cells(grid.Node), cell => cell.StartsWith("Packs"));

        game.Press("Explain");
        world.RunUntil(() => Rows().All(row => row != ": "));
        Assert.Equal(14, Rows().Length);
        Assert.Equal(
            [
                "Wild card: Replaces a missing album card, Ace or lower.",
                "Card packs: 5 album cards in each, at least 1 of them <sprite=1><sprite=1><sprite=1><sprite=1>",
                "No ads: Play for 7 days without ad breaks.", "No ads: Play without ad breaks, for good.",
            ],
            Rows()[..4]);

        var tooltip = grid.Node.GetBelow<GoodsTooltipView>()!;
        game.Host.Click(tooltip.m_bg.Middle + new Vector2(0, 270));
        Assert.True(tooltip.Node.Active);
        game.Host.Click(new Vector2(50, 50));
        Assert.False(tooltip.Node.Active);
    }

    [Fact]
    public void AFailedCatalogueIsAskedForAtTheNextOpeningAndFillsOnlyTheRowsOfThen()
    {
        game.LogIn();
        world.Faults.Add(Fault.Missing(Target.Content("GoodsData.json"), times: 1));
        Show(SampleGoods.Kinds(2));
        grid.ShowToolTip();
        world.Run(1);
        Assert.Equal(2, grid.Node.AllBelow<Spinner>(onlyActive: true).Count());
        Assert.Single(game.Host.TakeErrors());

        world.Faults.Add(Fault.Delay(Target.Content("GoodsData.json"), 2));
        grid.ShowToolTip();
        Show(new() { LootBoxes = { new() } });
        grid.ShowToolTip();
        world.Run(3);
        Assert.Equal(["Treasure chest: Open it to see what luck has packed for you."], Rows());
        Assert.Empty(grid.Node.AllBelow<Spinner>(onlyActive: true));
    }
}
