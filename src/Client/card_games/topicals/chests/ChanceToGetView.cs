/*
 * Turns a bundle of goods into a short row of icons. Init resets the row, then offers each kind to
 * Add, which fills the next free slot or switches on the plus. ShowToolTip explains the bundle
 * that Init stored last, so Init has to run first.
 */
using common;
using common.ims.model;
using common.views;
using Engine;
using static common.ims.model.GoodsListType;

namespace cardGames.views;

/// <summary>The kinds of goods that a chest may give: up to three icons, and a plus if there are more. A click explains all goods.</summary>
[Element]
public sealed class ChanceToGetView : Component
{
    private const int Slots = 3;
    private const float IconSize = 150;

    /// <summary>
    /// Goes only to the tooltip; the order of the icons comes from the calls in Init.
    /// </summary>
    private static readonly GoodsListType[] m_prioritiesOrder =
        [GoodsListType.RemoveAds, LootBoxes, AdditionalCoins, Decks, Packs, Vouchers, Items, TopicalPoints, TopicalHearts, MiniGameGems, MiniGameTickets, FakeGoods];

    private IMSGoodsList m_IMSGoodsList = new();
    private GoodsTooltipView? m_tooltipView;
    private int nextSlot;

    /// <summary>
    /// Needs at least three entries, as Add indexes up to Slots - 1.
    /// </summary>
    public Picture[] itemsArray = null!;
    public Node plusButton = null!;
    public Button m_tooltipButton = null!;

    /// <summary>The pictures that the tooltip's texts can name.</summary>
    public string[] toolTipSprites2 = [];

    // The icon of each kind.
    public string coins = "";
    public string deck = "";
    public string pack = "";
    public string PWFvoucher = "";
    public string regularVoucher = "";
    public string inventoryItems = "";
    public string removeAds = "";
    public string lootBoxes = "";

    public void Init(IMSGoodsList goods)
    {
        // A separate list object, because ShowToolTip passes it to MergePackModelsLists.
        m_IMSGoodsList = new(goods);
        itemsArray.Each(slot => slot.Node.Active = false);
        plusButton.Active = false;
        nextSlot = 0;
        Add(goods.CoinsValue >= 1, coins);
        Add(goods.Decks.Count > 0, deck);
        Add(goods.Packs.Count > 0, pack);
        // Each group that isn't empty takes its own slot, so two regular groups show the same icon
        // twice.
        foreach (var group in goods.Vouchers.Where(group => group.Count > 0))
            Add(true, group.VoucherType == "P" ? PWFvoucher : regularVoucher);
        Add(goods.InventoryItems.Count > 0, inventoryItems);
        Add(goods.RemoveAds.Count > 0, removeAds);
        Add(goods.LootBoxes.Count > 0, lootBoxes);
        Add(goods.TopicalHearts.Count > 0, lootBoxes);
        HideToolTip();
        Node.Active = true;
    }

    public void ShowToolTip()
    {
        // Opened on the first call and reused afterwards.
        m_tooltipView ??= PopupManager.Instance.GoodsTooltip.Open<GoodsTooltipView>(Node);
        IMSGoodsList.MergePackModelsLists(m_IMSGoodsList);
        m_tooltipView.Init(m_IMSGoodsList, toolTipSprites2, m_prioritiesOrder);
    }

    public void HideToolTip() => m_tooltipView?.HideToolTip();

    public void Reset() => Node.Active = false;

    private void Add(bool isThere, string icon)
    {
        if (!isThere)
            return;
        // With five kinds, the first three fill slots 0 to 2 and the others only show the plus.
        if (nextSlot >= Slots)
        {
            plusButton.Active = true;
            return;
        }
        var slot = itemsArray[nextSlot++];
        slot.Art = icon;
        slot.SetNativeSize();
        // Reads the size that SetNativeSize has set: 300 by 200 gets scale 0.5 and appears as 150
        // by 100.
        slot.Node.Scale = new(IconSize / Math.Max(slot.Node.Width, slot.Node.Height));
        slot.Node.Active = true;
    }
}
