using System.Text.Json.Nodes;
using common.comm;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.SocketNetworking;

namespace Velmora.Bits.Goods.Models;

/// <summary>
/// One prize or price of a framework feature. Each class of goods is also the parser of its own code: this base reads a
/// quantity and an id and merges by both code and id, and a subclass overrides only what differs.
/// </summary>
public abstract class VelmoraGood(string typeCode, long quantity, int id) : IJsonGoodParser, IParamsGoodParser
{
    public const int PARAM_TYPE = 0;
    public const int PARAM_QUANTITY = 1;
    public const int PARAM_ID = 2;

    protected VelmoraGood() : this("", 0, 0)
    {
    }

    public string TypeCode { get; set; } = typeCode;

    public long Quantity { get; set; } = quantity;

    /// <summary>Tells goods of one code apart, such as avatar items or packs.</summary>
    public int ID { get; set; } = id;

    public void ParseIntoVelmoraGoodsList(JsonObject goodsItemJson, VelmoraGoodsList velmoraGoodsList)
    {
        if (Accepts(goodsItemJson.Code()))
            ParseFromJson(goodsItemJson)?.PutInto(velmoraGoodsList);
    }

    public void ParseIntoVelmoraGoodsList(CompositeParam param, VelmoraGoodsList velmoraGoodsList)
    {
        if (Accepts(param.GetString(PARAM_TYPE)))
            ParseFromParam(param).PutInto(velmoraGoodsList);
    }

    public virtual VelmoraGood? ParseFromJson(JsonObject goodsItemJson)
    {
        var good = NewOfThisClass();
        good.Read(goodsItemJson);
        return good;
    }

    public VelmoraGood ParseFromParam(CompositeParam param)
    {
        var good = NewOfThisClass();
        good.Read(param);
        return good;
    }

    public override string ToString() => $"C={GetNameFromTypeCode(TypeCode)} Q={Quantity} ID={ID}";

    protected virtual bool Accepts(string code) => code == TypeCode;

    protected virtual void Read(JsonObject item)
    {
        ID = item.StrictInt("id");
        Quantity = item.StrictLong("quy");
    }

    protected virtual void Read(CompositeParam item)
    {
        Quantity = item.GetLong(PARAM_QUANTITY);
        ID = item.TryGetInt(PARAM_ID);
    }

    /// <summary>For the codes whose quantity must fit into 32 bits.</summary>
    protected void ReadCounted(JsonObject item, int missingId)
    {
        ID = item.ContainsKey("id") ? item.StrictInt("id") : missingId;
        Quantity = item.StrictInt("quy");
    }

    /// <summary>Puts this good, which has just been read, into the list by the rule of its class.</summary>
    protected virtual void PutInto(VelmoraGoodsList list) => AddAndStackIntoList(this, list);

    /// <summary>A good of the same code and id takes the quantity and moves to the end of the list.</summary>
    protected static void AddAndStackIntoList(VelmoraGood newGood, VelmoraGoodsList velmoraGoodsList)
    {
        var goods = velmoraGoodsList.Goods;
        var same = goods.Find(good => good.TypeCode == newGood.TypeCode && good.ID == newGood.ID);
        if (same != null)
        {
            same.AddQuantity(newGood);
            goods.Remove(same);
        }
        goods.Add(same ?? newGood);
    }

    /// <summary>The first good of exactly this class that matches takes the quantity and keeps its place.</summary>
    protected static void StackInPlace<T>(T newGood, VelmoraGoodsList list, Predicate<T> matches) where T : VelmoraGood
    {
        if (list.GetGoodsOfType<T>().Find(matches) is { } same)
            same.AddQuantity(newGood);
        else
            list.Goods.Add(newGood);
    }

    private void AddQuantity(VelmoraGood other) => Quantity = checked(Quantity + other.Quantity);

    private VelmoraGood NewOfThisClass() => (VelmoraGood)Activator.CreateInstance(GetType())!;

    private static string GetNameFromTypeCode(string? typeCode) => typeCode switch
    {
        GoodAdditionalCoins.GOOD_ADDITIONAL_COINS => "Add Coins",
        GoodAvatarItem.GOOD_AVATAR_ITEM => "AV Item",
        GoodBag.GOOD_BAG => "Bag",
        GoodBoard.GOOD_BOARD => "Board",
        GoodBoardRoll.GOOD_BOARD_ROLL => "Board Roll",
        GoodBooster.GOOD_BOOSTER => "Booster",
        GoodCardDeckSkin.GOOD_CARD_DECK_SKIN => "Card Deck",
        GoodCoins.GOOD_COINS => "Coins",
        GoodCollectiblePack.GOOD_COLLECTIBLE_PACK => "C-Pack",
        GoodCollectiblesBooster.GOOD_BOOSTER => "C-Booster",
        GoodDice.GOOD_DICE => "Dice",
        GoodFake.GOOD_FAKE => "Fake",
        GoodGem.GOOD_GEM => "Gem",
        GoodLootBox.GOOD_LOOTBOX => "LootBox",
        GoodPicker.GOOD_PICKER => "Picker",
        GoodTicket.GOOD_TICKET => "Ticket",
        GoodVoucher.GOOD_VOUCHER => "Voucher",
        _ => "NA",
    };
}
