using System.Text.Json.Nodes;
using common.comm;
using Velmora.Bits.Goods.Parsing;

namespace Velmora.Bits.Goods.Models;

/// <summary>A look for the cards. The addresses are paths on the content host.</summary>
public class GoodCardDeckSkin(long quantity, int id, string name = "", bool isSelected = false) : VelmoraGood(GOOD_CARD_DECK_SKIN, quantity, id)
{
    public const string GOOD_CARD_DECK_SKIN = "CD";

    public GoodCardDeckSkin() : this(0, 0) { }

    public string Name { get; set; } = name;
    public bool IsSelected { get; set; } = isSelected;
    public string BundleAddress { get; set; } = "";
    public string InventoryViewAddr { get; set; } = "";

    /// <summary>The picture that the goods view shows.</summary>
    public string GoodsViewAddr { get; set; } = "";
    public string InventoryTitleAddr { get; set; } = "";
    public string BackPlayerCards { get; set; } = "";

    /// <summary>True if the list has no deck of that id yet.</summary>
    public static bool ValidateSkinInList(GoodCardDeckSkin newSkin, VelmoraGoodsList velmoraGoodsList) =>
        !velmoraGoodsList.GetGoodsOfType<GoodCardDeckSkin>().Exists(skin => skin.ID == newSkin.ID);

    /// <returns>Null for an item of another code.</returns>
    public override VelmoraGood? ParseFromJson(JsonObject goodsItemJson) => Accepts(goodsItemJson.Code()) ? base.ParseFromJson(goodsItemJson) : null;

    protected override void PutInto(VelmoraGoodsList list)
    {
        if (ValidateSkinInList(this, list))
            list.Goods.Add(this);
    }

    protected override void Read(JsonObject item)
    {
        ID = item.StrictInt("id");
        Quantity = 1;
        Name = Unquoted(item, "cDNe");
        if (item["cDASs"] is not JsonObject addresses)
            return;
        BundleAddress = Unquoted(addresses, "bue");
        InventoryViewAddr = Unquoted(addresses, "iny");
        GoodsViewAddr = Unquoted(addresses, "gVw");
        InventoryTitleAddr = Unquoted(addresses, "tie");
        BackPlayerCards = Unquoted(addresses, "cDOBSe");
    }

    protected override void Read(CompositeParam item) => throw new NotSupportedException("Currently, card deck is not supported in any socket games.");

    private static string Unquoted(JsonObject from, string key) => from.RequiredText(key).Trim('"');
}
