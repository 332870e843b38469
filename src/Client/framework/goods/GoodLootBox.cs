using common.comm;

namespace Velmora.Bits.Goods.Models;

/// <summary>Boxes never merge: each is opened by itself.</summary>
public class GoodLootBox(string typeCode, long quantity, int id, VelmoraGoodsList? rewards) : VelmoraGood(typeCode, quantity, id)
{
    public const string GOOD_LOOTBOX = "LB";

    public GoodLootBox() : this(0, 0) { }

    public GoodLootBox(long quantity, int id) : this(GOOD_LOOTBOX, quantity, id, null) { }

    /// <summary>Null for a box that was parsed.</summary>
    public VelmoraGoodsList? PossibleRewards => rewards;

    protected override void PutInto(VelmoraGoodsList list) => list.Goods.Add(this);

    protected override void Read(CompositeParam item)
    {
        Quantity = item.GetLong(PARAM_QUANTITY);
        ID = item.GetInt(PARAM_ID);
    }
}
