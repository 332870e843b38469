/*
 * Checks which panel IMSGoodsListUtils picks for a bundle of coins and packs, how it writes the
 * coins, and what it falls back to when a screen lacks the panel. Show turns the outcome into one
 * line of text that the tests compare.
 */
using common.ims.model;
using common.utils;
using Engine;

namespace Client.Tests;

public sealed class RewardPanelTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly Node root;

    public RewardPanelTests()
    {
        root = run.Host.Scenes.Open("Reward", SceneContent.From(_ => { })).Root;
        run.Host.Templates.Open("GoodsPanels", root);
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Gives the panel's name, its coin text and the number of goods below it. A panel without a
    /// coin text gives an empty one, and a missing view reads as "no goods".
    /// </summary>
    private string Show(long coins, int packs, string format)
    {
        var goods = new IMSGoodsList { CoinsValue = coins, Packs = [.. Enumerable.Repeat(new PackModel(quantity: 1), packs)] };
        var (panel, view) = IMSGoodsListUtils.InitCorrectSubPanel(goods, root, format);
        // The panel returned must be the only active one among its siblings, so one left over from
        // an earlier call fails here.
        Assert.Same(panel, Assert.Single(panel.Parent!.Children, child => child.Active));
        return $"{panel.Name} '{panel.Find("CoinsAmount")?.Get<Text>()!.Content}' {(view == null ? "no" : panel.AllBelow<common.views.GoodsListItemView>().Count())} goods";
    }

    [Theory]
    [InlineData(5_000, 0, "Balance", "Coins '5000' no goods")]
    [InlineData(5_000, 3, "Price", "Coins_Goods_Small '5,000' 3 goods")]
    [InlineData(50_000, 4, "BuyIn", "Coins_Goods_Large '50K' 4 goods")]
    [InlineData(0, 1, "BuyIn", "Goods_Small '' 1 goods")]
    [InlineData(0, 5, "BuyIn", "Goods_Large '' 5 goods")]
    public void ABundleIsShownOnItsPanelAndAgainWithoutDoubling(long coins, int packs, string format, string expected)
    {
        // The first result is dropped. The second call meets panels that are already filled, and
        // would count 6 goods instead of 3 if it added to them.
        Show(coins, packs, format);
        Assert.Equal(expected, Show(coins, packs, format));
    }

    [Fact]
    public void AScreenWithoutThePanelShowsTheNearestOne()
    {
        // Five packs would go to the large panel. As panels disappear, the small one shows 3 of
        // them, then the coins stand alone, and with no panel left the call throws.
        root.Find("Coins_Goods_Large")!.DestroyNow();
        Assert.Equal("Coins_Goods_Small '500' 3 goods", Show(500, 5, "BuyIn"));
        root.Find("Coins_Goods_Small")!.DestroyNow();
        Assert.Equal("Coins '500' no goods", Show(500, 5, "BuyIn"));
        root.Find("Coins")!.DestroyNow();
        Assert.Throws<InvalidOperationException>(() => Show(500, 5, "BuyIn"));
    }
}
