using common;
using common.ims.model;
using common.utils;
using common.views;
using Engine;

namespace cardGames.views;

/// <summary>What a chest or a checkpoint of a timed event gives, in one line: its coins and a row of goods.</summary>
[Element]
public sealed class TopicalChestRewardLine : Component
{
    private const float WidthOfGood = 105;

    public Picture? ChestImage;
    public GoodsListView goodsListView = null!;
    public Node coinsContainer = null!;
    public Text coinsText = null!;

    /// <summary>An empty bundle changes nothing.</summary>
    public void Show(IMSGoodsList goods)
    {
        var count = goods.CountOfGoods;
        if (count == 0 && goods.Coins.Count == 0)
            return;
        goodsListView.Node.Active = count > 0;
        if (count > 0)
        {
            GoodsListResize(count);
            goodsListView.InitGoodsListView(
                goods, goodsListView.Node.Size, col: count, row: 1, centerMode: false, activeTooltip: true, GoodsListType.AdditionalCoins, visualizeCoins: false);
        }
        coinsContainer.Active = goods.Coins.Count > 0 && goods.CoinsValue >= 1;
        if (coinsContainer.Active)
            coinsText.Content = FormatUtils.FormatBuyInRoundDown(goods.CoinsValue);
    }

    public void Clear()
    {
        coinsContainer.Active = false;
        coinsText.Content = "";
        goodsListView.DeleteCurrGoodsList();
    }

    public void OnGraphicLoaded(string? picture, RemoteTexture? texture, object? userData) => ChestImage?.Art = picture ?? ChestImage.Art;

    /// <summary>The grid's cells lie in a child that fills it, so one width serves both.</summary>
    private void GoodsListResize(int count) => goodsListView.Node.Width = count * WidthOfGood;
}
