namespace common.models;

/// <summary>A design of the cards. The addresses lead to its pieces on the content host.</summary>
public sealed class CardDeckModel
{
    public CardDeckModel() { }

    public CardDeckModel(string? id, string bundleAddress, string goodsViewAddr, string inventoryViewAddr, string name)
    {
        ID = id;
        BundleAddress = bundleAddress;
        GoodsViewAddr = goodsViewAddr;
        InventoryViewAddr = inventoryViewAddr;
        Name = name;
    }

    public string? ID { get; set; }

    public string BundleAddress { get; set; } = "";

    public string GoodsViewAddr { get; set; } = "";

    public string InventoryViewAddr { get; set; } = "";

    public string InventoryTitleAddr { get; set; } = "";

    public string BackPlayerCards { get; set; } = "";

    public string Name { get; set; } = "";

    public bool IsSelected { get; set; }
}

public static class CardDeckModelUtils
{
    /// <summary>The deck lacks an address without which it can't be shown.</summary>
    public static bool IsNullOrEmpty(CardDeckModel deck) =>
        deck.BundleAddress.IsNullOrEmpty() || deck.GoodsViewAddr.IsNullOrEmpty() || deck.InventoryViewAddr.IsNullOrEmpty();
}
