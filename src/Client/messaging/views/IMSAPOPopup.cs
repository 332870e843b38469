using cardGames.models;
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>An offer of inventory items, which doesn't sell what the player has.</summary>
public class IMSAPOPopup : IMSGoodsViewPopup
{
    public override void ButtonClicked(int index) => Buy(index);

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        HandleGoodsView();
    }

    protected override void OnItemFilled(int index, Node panel)
    {
        var isOwned = IsOwned(m_dynamicContentPOs[index].Goods);
        panel.Find("Owned")?.Active = isOwned;
        panel.Find("CostText")?.Active = !isOwned;
        panel.Find("Button")?.Active = !isOwned;
    }

    /// <summary>Coins don't count, so an item of coins alone reads as owned.</summary>
    private static bool IsOwned(IMSGoodsList goods) =>
        goods is { FakeGoods.Count: 0, Vouchers.Count: 0, Packs.Count: 0 } && goods.InventoryItems.All(id => ModelManager.Instance.Inventory.HasItem($"{id}"));
}
