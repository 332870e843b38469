using common.comm;
using common.ims.model;

namespace common.collectibles;

/// <summary>What a socket message says of a claim.</summary>
/// <param name="Kind">2 for an album, 3 for a set; other kinds name nothing.</param>
/// <param name="SecondId">The set; 0 for an album.</param>
public readonly record struct ClaimedGoods(int First, int Kind, int Id, int SecondId, IMSGoodsList Goods, long Balance);

// The game server can also report prizes and packs.
public sealed partial class CollectiblesController
{
    private const int AlbumClaim = 2;
    private const int SetClaim = 3;

    /// <exception cref="NotSupportedException">The goods hold vouchers.</exception>
    public static IMSGoodsList ParseGoods(CompositeParam list)
    {
        var goods = new IMSGoodsList();
        foreach (var entry in list.Items<CompositeParam>())
        {
            switch (entry.GetString(0))
            {
                case "C":
                    goods.Coins.Add(entry.GetInt(1));
                    break;
                case "K":
                    goods.Packs.Add(new(
                        packId: entry.GetInt(6), albumId: entry.GetInt(5), quantity: entry.GetInt(1),
                        numCardInPack: entry.GetInt(2), maxRarity: entry.GetInt(3), maxRarityNumCards: entry.GetInt(4)));
                    break;
                case "V":
                    throw new NotSupportedException("Albums give no vouchers by socket messages.");
            }
        }
        return goods;
    }

    public static ClaimedGoods ParseClaimGoodsCommand(MMessage message)
    {
        var kind = message.GetInt(1);
        var id = kind is AlbumClaim or SetClaim ? message.GetInt(2, 0) : 0;
        return new(message.GetInt(0), kind, id, SecondId: kind == SetClaim ? message.GetInt(2, 1) : 0, ParseGoods(message.GetComp(3)), message.GetLong(4));
    }
}
