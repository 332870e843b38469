using System.Numerics;
using System.Text.RegularExpressions;
using cardGames.models;
using cardGames.views;
using common.ims.model;
using common.models;
using Engine;
using static common.ims.model.GoodsListType;

namespace common.views;

/// <summary>Shows a bundle as a grid with a cell for each good, the most important kinds first. What doesn't fit is only in the tooltip.</summary>
[Element]
public partial class GoodsListView : Component
{
    public sealed class DisplayMode
    {
        public bool m_topPackOnly;
        public bool m_showIconOnly;
    }

    private const int VisibleLayer = 30000;
    private const string BestPackFirstExperiment = "15";

    /// <summary>Each layout moves its priority to the front of the order that the one before has left.</summary>
    private readonly List<GoodsListType> m_prioritiesOrder =
    [
        CoinsGood, GoodsListType.RemoveAds, LootBoxes, GoodsListType.AdditionalCoins, Decks, Packs, Vouchers, Items,
        TopicalHearts, TopicalPoints, MiniGameGems, MiniGameTickets, GoodsListType.FakeGoods,
    ];

    /// <summary>A sorted copy without what can't be shown. The caller's bundle may still be credited, so it is never changed.</summary>
    private IMSGoodsList m_iMSGoodsList = new();
    private DisplayMode m_currentDisplayMode = new();
    private GoodsTooltipView? m_tooltipView;
    private bool hasTooltip;

    public Template m_cell = null!;
    public Template m_iconCell = null!;
    public Node m_itemsHolder = null!;
    public Button? m_tooltipButton;

    /// <summary>The pictures that the tooltip's texts can name.</summary>
    public string[] m_sprites = [];

    public Node ItemsHolder => m_itemsHolder;

    public int NumRows { get; set; }

    public int NumCols { get; set; }

    /// <summary>Lays the grid out as large as the placeholder, and as its children say.</summary>
    /// <param name="placeholder">
    /// Its first child has a name like "C_3X2_Grid": three columns, two rows, centred because of the "C". The last active child of a node
    /// "Priority" that is named after a kind of goods overrides the caller's priority.
    /// </param>
    /// <param name="displayMode">Has no effect: a placeholder always gets the normal cells.</param>
    public void InitGoodsListView(
        IMSGoodsList goodsList, Node placeholder, bool activeTooltip, GoodsListType priority = Packs, bool fromClient = false, DisplayMode? displayMode = null)
    {
        var marker = placeholder.Children.FirstOrDefault();
        var grid = GridName().Match(marker?.Name ?? "");
        if (marker == null || !grid.Success)
            throw new InvalidOperationException($"The first child of {placeholder} is named '{marker?.Name}'. Give it a name like 'C_3X2_Grid'.");
        marker.Active = false;
        Node.Size = placeholder.Size;
        foreach (var wish in placeholder.Find("Priority")?.Children ?? [])
        {
            if (wish.Active && Enum.GetNames<GoodsListType>().Contains(wish.Name))
                priority = Enum.Parse<GoodsListType>(wish.Name);
        }
        var columns = int.Parse(grid.Groups["columns"].Value);
        var rows = int.Parse(grid.Groups["rows"].Value);
        InitGoodsListView(goodsList, Node.Size, columns, rows, centerMode: marker.Name[0] == 'C', activeTooltip, priority, fromClient);
    }

    /// <summary>Lays the grid out in the size that the view has.</summary>
    /// <param name="bgSize">Has no effect.</param>
    /// <param name="fromClient">Has no effect.</param>
    /// <param name="visualizeCoins">The coins get a cell too.</param>
    public void InitGoodsListView(
        IMSGoodsList goodsList, Vector2 bgSize, int col, int row, bool centerMode, bool activeTooltip,
        GoodsListType priority = Packs, bool fromClient = false, bool visualizeCoins = false, DisplayMode? displayMode = null)
    {
        SetDisplayMode(displayMode);
        if (m_prioritiesOrder.Remove(priority))
            m_prioritiesOrder.Insert(0, priority);
        NumCols = col;
        NumRows = row;
        hasTooltip = activeTooltip;
        m_tooltipButton?.Node.Active = activeTooltip;
        m_iMSGoodsList = SortedCopyOf(goodsList);

        var shown = new IMSGoodsList(m_iMSGoodsList);
        if (m_currentDisplayMode.m_topPackOnly)
            shown.KeepFirstPackOnly(shown);
        if (!visualizeCoins)
            shown.Coins.Clear();
        BuildMenuItems(shown, centerMode);
    }

    public void SetDisplayMode(DisplayMode? displayMode) => m_currentDisplayMode = displayMode ?? new();

    public void DeleteCurrGoodsList()
    {
        if (m_itemsHolder.IsAlive())
            m_itemsHolder.Children.ToArray().Each(cell => cell.DestroyNow());
    }

    public void ShowToolTip()
    {
        if (!hasTooltip)
            return;
        // Most grids are never asked, so the tooltip is made at the first click.
        m_tooltipView ??= PopupManager.Instance.GoodsTooltip.Open<GoodsTooltipView>(Node);
        m_tooltipView.Init(m_iMSGoodsList, m_sprites, m_prioritiesOrder);
    }

    public void HideToolTip() => m_tooltipView?.HideToolTip();

    /// <summary>Draws the cells above everything else of their screen or popup, and the button that explains them above these.</summary>
    public void SetVisabilitiLayer() => Node.GetOrAdd<Canvas>().Order = VisibleLayer;

    /// <summary>Returns the inventory ids that the avatar catalogue knows, the most striking items first.</summary>
    protected virtual List<int> SortInventoryItems(List<int> inventoryIds)
    {
        var catalogue = ModelManager.Instance.AvatarData;
        MavatarItem? ItemOf(int id) => catalogue.GetItemByID(catalogue.GetClientIdFromItemId(id));
        return [.. inventoryIds.Where(id => ItemOf(id) != null).OrderBy(ItemOf, new CardGamesInventoryItemComparer())];
    }

    [GeneratedRegex(@"^..(?<columns>[0-9]{1,4})X(?<rows>[0-9]{1,4})_.")]
    private static partial Regex GridName();

    private IMSGoodsList SortedCopyOf(IMSGoodsList goods)
    {
        var packOrder = Singles.Find<ExperimentsManager>()?.GetValue(BestPackFirstExperiment) == 1 ? -1 : 1;
        var copy = new IMSGoodsList(goods)
        {
            Packs = [.. goods.Packs.OrderBy(pack => packOrder * pack.Rank())],
            Vouchers = [.. goods.Vouchers.OrderByDescending(group => group.VouchersValue)],
            FakeGoods = [.. goods.FakeGoods.OrderBy(good => good.Id, StringComparer.Ordinal)],
            InventoryItems = SortInventoryItems(goods.InventoryItems),
        };
        if (copy.FakeGoods.RemoveAll(good => good.Id.IsNullOrEmpty()) > 0)
            LoggerController.Error("Fake goods had empty or null id");
        if (copy.AdditionalCoins.RemoveAll(coins => coins.Type == models.AdditionalCoins.ACType.None) > 0)
            LoggerController.Error("Additional Coins good has no type");
        return copy;
    }

    private void BuildMenuItems(IMSGoodsList goods, bool center)
    {
        DeleteCurrGoodsList();
        HideToolTip();
        var kinds = m_prioritiesOrder.SelectMany(kind => Enumerable.Repeat(kind, goods.CountOf(kind))).Take(NumRows * NumCols).ToArray();
        if (NumCols == 0)
            LoggerController.Error($"Divided by zero! Because there are no goods at all. Number of items: {kinds.Length}, number of rows: {NumRows}, number of cols: {NumCols}");
        if (NumCols < 1 || NumRows < 1)
            return;

        var template = m_currentDisplayMode.m_showIconOnly ? m_iconCell : m_cell;
        foreach (var (place, kind) in kinds.Index())
        {
            var cell = template.Open<GoodsListItemView>(m_itemsHolder);
            cell.Node.Name = "Item " + place;
            cell.Node.Size = Node.Size / new Vector2(NumCols, NumRows);
            cell.Node.Position = PositionOf(place, kinds.Length, center);
            // The place in the whole grid picks the good, so the order within a kind is turned by the cells before it.
            cell.Init(goods, kind, place % goods.CountOf(kind), shopdisplay: true);
        }
    }

    /// <summary>The middle of a cell, from the middle of the grid. The rows share the free height evenly.</summary>
    private Vector2 PositionOf(int place, int count, bool center)
    {
        var (row, column) = Math.DivRem(place, NumCols);
        var width = Node.Width / NumCols;
        var side = Math.Min(width, Node.Height / NumRows);
        var rowsInUse = center ? (count + NumCols - 1) / NumCols : NumRows;
        var gap = (Node.Height - side * rowsInUse) / (rowsInUse + 1);
        var shift = center && row == NumRows - 1 ? (NumRows * NumCols - count) / 2f : 0;
        return new Vector2((column + shift + .5f) * width, (row + .5f) * side + (row + 1) * gap) - Node.Size / 2;
    }
}
