using common.ims.model;
using common.models;

namespace common.utils;

public static partial class IMSGoodsListUtils
{
    /// <summary>A copy in which things of one kind are one entry. Amounts of coins stay apart: they can be the outcomes of a draw.</summary>
    public static IMSGoodsList MinimizeGoods(IMSGoodsList source)
    {
        var goods = new IMSGoodsList(source)
        {
            Vouchers = [.. source.Vouchers.Select(group => new VouchersGroup(group))],
            Decks = [.. source.Decks.DistinctBy(deck => deck.ID)],
            RemoveAds = RemoveAds.Total(source.RemoveAds),
            FakeGoods = [],
            Packs = [],
        };
        goods.FakeGoods.Gather(source.FakeGoods.Select(good => new FakeGoods(good.Id, good.Quantity)));
        // Of each rarity only the first pack grows.
        goods.Packs.Gather(
            source.Packs.Select(pack => pack with { packId = 0, albumId = 0 }),
            (known, pack) => known.numCardInPack == pack.numCardInPack && ReferenceEquals(known, goods.Packs.Find(first => first.maxRarity == pack.maxRarity)));
        return goods;
    }
}
