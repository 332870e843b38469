using common.ims.model;
using common.views;
using Engine;

namespace common.utils;

public static partial class IMSGoodsListUtils
{
    public enum TextFormat { Balance, BuyIn, Jackpot, Contest, Price }

    /// <summary>Shows the panel for what is in the bundle, by the name that templates have for the format of its coins.</summary>
    public static (Node Panel, GoodsListView? Goods) InitCorrectSubPanel(IMSGoodsList goods, Node root, string? format) => format switch
    {
        "BuyIn" => InitCorrectSubPanel(goods, root, TextFormat.BuyIn, addCoinSprite: false),
        "Balance" => InitCorrectSubPanel(goods, root, TextFormat.Balance, addCoinSprite: false),
        "BalanceWithCoinSprite" => InitCorrectSubPanel(goods, root, TextFormat.Balance, addCoinSprite: true),
        "Price" => InitCorrectSubPanel(goods, root, TextFormat.Price, addCoinSprite: false),
        _ => InitCorrectSubPanel(goods, root, TextFormat.BuyIn, addCoinSprite: true),
    };

    /// <summary>Shows the panel for what is in the bundle.</summary>
    /// <param name="root">Has a node "Panels" somewhere below it, with a child named after each <see cref="PanelType"/> that the screen knows.</param>
    public static (Node Panel, GoodsListView? Goods) InitCorrectSubPanel(IMSGoodsList goods, Node root, TextFormat format, bool addCoinSprite)
    {
        var wanted = goods.GetCurrentItemType();
        if (GetCorrectTransformPanel(wanted, root) is not { } panel || !Enum.TryParse<PanelType>(panel.Name, out var shown))
            throw new InvalidOperationException($"{root} has no panel '{wanted}' below a node 'Panels', nor one that could take its place.");
        panel.Active = true;
        if (shown is PanelType.Coins or PanelType.Coins_Goods_Large or PanelType.Coins_Goods_Small)
            AssetBundleUtils.SetTextForTransform(panel.Find("CoinsAmount") ?? panel.Find("CoinsText"), Write(goods.CoinsValue, format), addCoinSprite);
        return (panel, shown == PanelType.Coins || goods.CountOfGoods == 0 ? null : AddGoods(goods, panel));
    }

    /// <summary>The panel of this kind, or the nearest one that the screen has. All of them are hidden.</summary>
    public static Node? GetCorrectTransformPanel(PanelType type, Node root)
    {
        if (root.Find("Panels") is not { } panels)
            return null;
        panels.Children.Each(panel => panel.Active = false);
        PanelType[] choices = type switch
        {
            PanelType.Coins_Goods_Large => [type, PanelType.Coins_Goods_Small, PanelType.Coins],
            PanelType.Coins_Goods_Small => [type, PanelType.Coins_Goods_Large, PanelType.Coins],
            PanelType.Goods_Large => [type, PanelType.Goods_Small],
            PanelType.Goods_Small => [type, PanelType.Goods_Large],
            _ => [type],
        };
        return choices.Select(choice => panels.Find(choice.ToString())).FirstOrDefault(panel => panel != null);
    }

    private static GoodsListView? AddGoods(IMSGoodsList goods, Node panel)
    {
        if (panel.Find("GV_Placeholder") is not { } placeholder)
            return null;
        placeholder.GetBelow<GoodsListView>()?.Node.DestroyNow();
        var view = panel.Host.Templates.Open<GoodsListView>(placeholder);
        view.InitGoodsListView(goods, placeholder, activeTooltip: true, GoodsListType.Decks);
        return view;
    }

    private static string Write(long coins, TextFormat format) => format switch
    {
        TextFormat.Jackpot => FormatUtils.FormatJackpot(coins),
        TextFormat.Contest => FormatUtils.FormatContestPrize(coins),
        TextFormat.Price => FormatUtils.FormatPrice(coins),
        _ => FormatUtils.FormatBuyIn(coins),
    };
}
