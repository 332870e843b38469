using System.Text.Json.Nodes;
using common.comm;
using Velmora.Bits.Goods.Parsing;

namespace Velmora.Bits.Goods.Models;

public class GoodBag(long quantity, int id, int rarity = 0) : VelmoraGood(GOOD_BAG, quantity, id)
{
    public const string GOOD_BAG = "CT";
    public const int PARAM_BAG_ID = 3;
    public const int PARAM_BAG_RARITY = 4;

    public GoodBag() : this(0, 0) { }

    public int Rarity { get; set; } = rarity;

    public static void AddAndStackInList(GoodBag newBag, VelmoraGoodsList velmoraGoodsList) =>
        StackInPlace(newBag, velmoraGoodsList, bag => bag.ID == newBag.ID && bag.Rarity == newBag.Rarity);

    protected override void PutInto(VelmoraGoodsList list) => AddAndStackInList(this, list);

    protected override void Read(JsonObject item)
    {
        base.Read(item);
        Rarity = item.StrictInt("ter");
    }

    protected override void Read(CompositeParam item)
    {
        Quantity = item.GetLong(PARAM_QUANTITY);
        ID = item.GetInt(PARAM_BAG_ID);
        Rarity = item.GetInt(PARAM_BAG_RARITY);
    }
}
