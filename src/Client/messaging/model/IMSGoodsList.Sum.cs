/*
 * Adds and merges bundles of goods. The + operator minimizes both operands, then folds the second
 * result into the first, one kind at a time, so a list without a line here would lose the second
 * operand's entries. AddVouchers serves the last step, while MergePackModelsLists works separately
 * on the packs of a single bundle.
 */
using common.models;
using common.utils;

namespace common.ims.model;

public sealed partial class IMSGoodsList
{
    /// <summary>The goods of both in a new bundle, in which things of one kind are one entry.</summary>
    public static IMSGoodsList operator +(IMSGoodsList goods1, IMSGoodsList goods2)
    {
        var sum = IMSGoodsListUtils.MinimizeGoods(goods1);
        var other = IMSGoodsListUtils.MinimizeGoods(goods2);
        // Adds just the first amounts, and an empty list counts as 0: [100, 200] and [50] give
        // [150], two empty lists give [0].
        sum.Coins = [sum.CoinsValue + other.CoinsValue];
        sum.InventoryItems.AddRange(other.InventoryItems);
        sum.AdditionalCoins.AddRange(other.AdditionalCoins);
        sum.LootBoxes.AddRange(other.LootBoxes);
        sum.Decks = [.. sum.Decks.Concat(other.Decks).DistinctBy(deck => deck.ID)];
        sum.RemoveAds = common.models.RemoveAds.Total([.. sum.RemoveAds, .. other.RemoveAds]);
        sum.FakeGoods.Gather(other.FakeGoods);
        sum.Packs.Gather(other.Packs, (known, pack) => known.maxRarity == pack.maxRarity && known.numCardInPack == pack.numCardInPack);
        sum.TopicalItems.Gather(other.TopicalItems);
        sum.MiniGameGems.Gather(other.MiniGameGems);
        sum.MiniGameTickets.Gather(other.MiniGameTickets);
        // With hearts on both sides the first entries are added, [3] and [2] to [5]; otherwise the
        // side that has some is taken whole.
        sum.TopicalHearts = (sum.TopicalHearts, other.TopicalHearts) switch
        {
            ([], var hearts) => hearts,
            (var hearts, []) => hearts,
            var (hearts, more) => [hearts[0] + more[0]],
        };
        other.Vouchers.Where(group => group.Count > 0).Each(sum.AddVouchers);
        return sum;
    }

    /// <summary>Makes packs with the same cards one entry.</summary>
    public static List<PackModel> MergePackModelsLists(IMSGoodsList goodsList)
    {
        // Copied out first, since clearing the list would otherwise empty the source that Gather
        // reads.
        var packs = goodsList.Packs.NotNull().ToList();
        goodsList.Packs.Clear();
        goodsList.Packs.Gather(packs, (known, pack) => known.HasSameCards(pack));
        return goodsList.Packs;
    }

    private void AddVouchers(VouchersGroup group)
    {
        if (Vouchers.Find(known => known.VouchersValue == group.VouchersValue) is { } sameValue)
            sameValue.AddVouchersGroup(group);
        else
            Vouchers.Add(group);
    }
}
