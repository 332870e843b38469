using common;
using common.comm;
using common.ims.model;
using common.ims.views;
using common.utils;
using common.views;
using Engine;

namespace cardGames.ims;

/// <summary>One package in a large panel. Its template names the price itself.</summary>
public sealed class IMSTableBonusInjector : IMSTableInjector
{
    private const int MostGoodsInSmallPanel = 3;

    protected override void FillPanel()
    {
        if (m_loaded_asset.Find("Item_1") is not { } item)
            return;
        var goods = CommManager.Instance.GetModelParser().ParsePODynamicContent(m_iZone.DynamicContent.Content[0]).Goods;
        if (IMSGoodsListUtils.GetCorrectTransformPanel(LayoutOf(goods), item) is not { } panel)
            return;
        panel.Active = true;
        var type = Enum.Parse<PanelType>(panel.Name);
        if (type <= PanelType.Coins_Goods_Small)
            panel.FindEither("CoinsAmount", "CoinsText").WriteCoins(goods.CoinsValue);
        if (type != PanelType.Coins && goods.HasNonCoinsItems && panel.Find("GV_Placeholder") is { } placeholder)
            ShowGoods(goods, placeholder);
        MessageClick.OnClick(item.Find("actionBtn"), () => Buy(0));
    }

    /// <summary>Packs, decks and the rest have no say in the layout.</summary>
    private static PanelType LayoutOf(IMSGoodsList goods)
    {
        var counted = new IMSGoodsList { Vouchers = goods.Vouchers, FakeGoods = goods.FakeGoods, InventoryItems = goods.InventoryItems };
        return OfferPanels.GetPanelType(counted, hasCoins: goods.Coins.Count > 0, counted.CountOfGoods <= MostGoodsInSmallPanel);
    }

    /// <summary>The placeholder's first child is named like "3X2_Grid", without the letter that other grids have in front.</summary>
    private static void ShowGoods(IMSGoodsList goods, Node placeholder)
    {
        if (placeholder.Children is not [var marker, ..])
            return;
        marker.Active = false;
        if (marker.Name.Split('_')[0].Split('X') is not [var first, var second] || !int.TryParse(first, out var columns) || !int.TryParse(second, out var rows))
        {
            LoggerController.Error($"The first child of {placeholder} is named '{marker.Name}'. Give it a name like '3X2_Grid'.");
            return;
        }
        var grid = IMSInjectorFactory.Instance.GoodsView.Open<GoodsListView>(placeholder);
        grid.Node.Size = placeholder.Size;
        grid.InitGoodsListView(goods, placeholder.Size, columns, rows, centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins);
    }
}
