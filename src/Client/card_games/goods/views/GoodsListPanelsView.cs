using cardGames;
using common.ims.model;
using common.utils;
using Engine;

namespace common.views;

/// <summary>Shows a whole bundle on the one of five panels that suits it: the coins as a text, the other goods as a grid.</summary>
[Element]
public sealed class GoodsListPanelsView : Component
{
    private const string Placeholder = "GoodsViewPlaceHolder";
    private const int FewGoods = 3;

    private Node? m_currentPanel;
    private GoodsListView? goodsView;
    private Text? coins_text;

    /// <summary>In the order of <see cref="PanelType"/>.</summary>
    public Node[] m_panel = null!;
    public Node[]? m_pluses;
    public bool m_showPlus;

    /// <summary>The most columns that a grid of many goods gets; 0 is no limit.</summary>
    public int m_maxColsOverride;

    public IMSGoodsList? GoodsList { get; set; }

    /// <summary>From where the coins fly to the balance.</summary>
    public Node CoinsPlace => m_currentPanel?.Find("Heap") ?? coins_text?.Node ?? Node;

    /// <param name="showTooltip">Counts only for a few goods from the server; all other grids have a tooltip.</param>
    /// <param name="fromClient">The grid has a fixed number of columns, so that its cells are as large in every bundle.</param>
    /// <param name="dontReduceSize">A grid from the client keeps to one row.</param>
    public void SetData(IMSGoodsList goodsList, bool showTooltip, bool fromClient, bool dontReduceSize)
    {
        Clear();
        GoodsList = goodsList;
        m_currentPanel = m_panel[(int)goodsList.GetCurrentItemType()];
        m_panel.Each(panel => panel.Active = panel == m_currentPanel);
        coins_text = m_currentPanel.Find("Coins_Text")?.Get<Text>();
        coins_text?.Content = "<sprite=1>" + FormatUtils.FormatBalance(goodsList.CoinsValue);
        if (goodsList.HasNonCoinsItems && m_currentPanel.Find(Placeholder) is { } placeholder)
            AddGrid(goodsList, placeholder, showTooltip, fromClient, dontReduceSize);
        m_pluses?.Each(plus => plus.Active = m_showPlus);
        if (goodsList.TopicalHearts.Count > 0 && NewTopicalsController.instance.IsActive)
            NewTopicalsController.instance.UpdateTopicalProgress();
    }

    public void Clear()
    {
        if (goodsView.IsAlive())
            goodsView.Node.DestroyNow();
        goodsView = null;
        coins_text?.Content = "";
    }

    public void SetVisabilityLayer() => goodsView?.SetVisabilitiLayer();

    public void RemoveGoods()
    {
        Clear();
        m_panel.Each(panel => panel.Active = false);
    }

    private void AddGrid(IMSGoodsList goods, Node placeholder, bool showTooltip, bool fromClient, bool dontReduceSize)
    {
        var count = goods.CountOfGoods;
        var (columns, rows) = (fromClient, HasFew: count <= FewGoods, HasCoins: goods.CoinsValue != 0) switch
        {
            (true, true, _) => (Capped(FewGoods), 1),
            (true, false, true) => (Capped(6), 1),
            (true, false, false) => (Capped(4), dontReduceSize ? 1 : 2),
            (false, true, _) => (count, 1),
            (false, false, true) => (Capped(count), 1),
            (false, false, false) => (Math.Min(m_maxColsOverride == 0 ? 4 : m_maxColsOverride, count), 2),
        };
        var isSmallOffer = !fromClient && count <= FewGoods;
        goodsView = Host.Templates.Open<GoodsListView>(placeholder);
        goodsView.Node.Size = placeholder.Size;
        goodsView.InitGoodsListView(
            goods, placeholder.Size, columns, rows, centerMode: true, activeTooltip: showTooltip || !isSmallOffer,
            priority: isSmallOffer ? GoodsListType.AdditionalCoins : GoodsListType.Packs, fromClient);
    }

    private int Capped(int columns) => m_maxColsOverride == 0 ? columns : Math.Min(columns, m_maxColsOverride);
}
