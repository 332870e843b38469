using cardGames.views;
using common.controllers;
using common.ims.model;
using common.models;
using common.utils;
using common.views;
using Engine;

namespace common.ims.views;

/// <summary>The steps that offers, the store and banners share to show a package in one item of a template. Each can run again on the same item.</summary>
public static class OfferPanels
{
    private const float LargeVoucherScale = .9f;
    private const float LargeVoucherRise = 30;

    /// <summary>How many goods the item's small grid holds; 0 if it has none. A placeholder's first child named "C_3X2_Grid" means 6.</summary>
    public static int GetSmallItemsGridSize(Node item)
    {
        var small = item.Find("Panels")?.FindEither(nameof(PanelType.Coins_Goods_Small), nameof(PanelType.Goods_Small));
        if (small?.Find("GV_Placeholder")?.Children is not [{ Name: [_, _, .. var rest] }, ..])
            return 0;
        return rest.Split('_')[0].Split('X') is [var first, var second] && int.TryParse(first, out var columns) && int.TryParse(second, out var rows)
            ? columns * rows
            : 0;
    }

    public static bool FitsSmallGrid(IMSGoodsList goods, Node item) => GetSmallItemsGridSize(item) >= goods.CountOfGoods;

    public static PanelType GetPurchasedItemType(IMSGoodsList goods, bool shouldGoSmall) => GetPanelType(goods, hasCoins: goods.CoinsValue >= 1, shouldGoSmall);

    public static PanelType GetPanelType(IMSGoodsList goods, bool hasCoins, bool shouldGoSmall) => (hasCoins, goods.HasNonCoinsItems, shouldGoSmall) switch
    {
        (false, _, true) => PanelType.Goods_Small,
        (false, _, false) => PanelType.Goods_Large,
        (true, false, _) => PanelType.Coins,
        (true, true, true) => PanelType.Coins_Goods_Small,
        (true, true, false) => PanelType.Coins_Goods_Large,
    };

    /// <summary>Shows the item's panel of this type, or the nearest one that it has, with price, coins, indicators and goods.</summary>
    /// <param name="price">Null for goods that are given away.</param>
    /// <returns>Null if the item has no panel that fits.</returns>
    public static Node? ShowPanel(Node item, PanelType wanted, IMSGoodsList goods, string? price)
    {
        if (IMSGoodsListUtils.GetCorrectTransformPanel(wanted, item) is not { } panel)
        {
            LoggerController.Warning($"{item} is skipped: it has no panel '{wanted}', nor one that could take its place.");
            return null;
        }
        panel.Active = true;
        if (price != null)
            panel.FindEither("CostText", "PriceText").Write(price);
        ShowIndicators(panel, goods);
        ShowContents(panel, goods);
        return panel;
    }

    /// <summary>Writes the coins and adds the grid of goods, each if the panel's name says that it has them.</summary>
    public static void ShowContents(Node panel, IMSGoodsList goods)
    {
        var type = Enum.Parse<PanelType>(panel.Name);
        if (type is PanelType.Coins or PanelType.Coins_Goods_Large or PanelType.Coins_Goods_Small)
            panel.FindEither("CoinsAmount", "CoinsText").WriteCoins(goods.CoinsValue);
        HandleGridAndAlignment(goods, type, panel);
    }

    /// <summary>Puts a grid of the goods into the panel, in place of an earlier one.</summary>
    public static void HandleGridAndAlignment(IMSGoodsList goods, PanelType type, Node panel)
    {
        if (panel.Find("GV_Placeholder") is not { } placeholder)
            return;
        placeholder.GetBelow<GoodsListView>()?.Node.DestroyNow();
        if (type != PanelType.Coins)
            ShowGoods(goods, placeholder);
    }

    /// <summary>Adds a grid of the goods, if there are any.</summary>
    public static void ShowGoods(IMSGoodsList goods, Node? placeholder, bool activeTooltip = true)
    {
        if (placeholder != null && goods.HasNonCoinsItems)
            IMSInjectorFactory.Instance.GoodsView.Open<GoodsListView>(placeholder).InitGoodsListView(goods, placeholder, activeTooltip, GoodsListType.Decks);
    }

    /// <summary>Marks a package that leads to a mini-game, and one that counts for a purchase mission.</summary>
    public static void ShowIndicators(Node scope, IMSGoodsList goods)
    {
        if (scope.Find("MGAPIndicator") is { } miniGame)
        {
            if (goods.MGAP)
                LoadCorrectMgapIndicator(miniGame);
            miniGame.Active = goods.MGAP;
        }
        scope.Find("BCIndicator")?.Active = goods.BC;
        scope.Find("BC_Not_Indicator")?.Active = !goods.BC;
    }

    /// <summary>Puts the game's own mark into each active placeholder of the indicator, in place of the template's stand-in.</summary>
    public static void LoadCorrectMgapIndicator(Node indicator)
    {
        var factory = IMSInjectorFactory.Instance;
        Fill("MGWheelPlaceholder", factory.rouletteMGAPIndicator);
        Fill("MGLotteryPlaceholder", factory.lotteryMGAPIndicator);
        Fill("MGMultiVaultPlaceholder", factory.multiVaultMGAPIndicator);
        Fill("MGMultiVaultNoTextPlaceholder", factory.multiVaultNoTextMGAPIndicator);

        void Fill(string name, Template mark)
        {
            if (indicator.Find(name) is not { Active: true } placeholder || placeholder.Children.Any(child => child.Name == mark.Name))
                return;
            placeholder.Children.FirstOrDefault()?.Active = false;
            mark.Open(placeholder).Name = mark.Name;
        }
    }

    /// <summary>For the older layouts, which have a panel for each mix of coins, vouchers and items. Hides all others.</summary>
    /// <returns>Null for goods of none of these kinds, and if the panel is missing.</returns>
    public static Node? ShowPanelByContents(Node panels, IMSGoodsList goods)
    {
        panels.Children.Each(panel => panel.Active = false);
        var chosen = (goods.Coins.Count > 0, goods.Vouchers.Count > 0, goods.InventoryItems.Count > 0) switch
        {
            (true, true, true) => panels.Find("Coins_Voucher_Item"),
            (true, false, true) => panels.Find("Coins_Item"),
            (true, true, false) => panels.Find("Coins_Voucher"),
            (true, false, false) => panels.FindEither("CoinsPanel", "Coins"),
            (false, true, true) => panels.Find("Voucher_Item"),
            (false, true, false) => panels.FindEither("VoucherPanel", "Voucher"),
            (false, false, true) => panels.FindEither("ItemPanel", "Item"),
            (false, false, false) => null,
        };
        chosen?.Active = true;
        return chosen;
    }

    /// <summary>Shows the vouchers in the panel's small or large placeholder.</summary>
    public static void ShowVouchers(Node panel, VouchersGroup vouchers)
    {
        panel.Find("DummyVoucher")?.Active = false;
        var small = panel.Find("VoucherPlaceholderSmall");
        if ((small ?? panel.Find("VoucherPlaceholder")) is not { } placeholder)
            return;
        var controller = VoucherController.Instance;
        var view = (small != null ? controller.SmallVoucherViewWithoutTimer : controller.VoucherViewWithoutTimer).Open<VoucherView>(placeholder);
        if (small == null)
        {
            view.Node.Scale = new(LargeVoucherScale);
            view.Node.Position = new(0, -LargeVoucherRise);
        }
        view.SetData(vouchers, fromLobby: true);
    }
}
