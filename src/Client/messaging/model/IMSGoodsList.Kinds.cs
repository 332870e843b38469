namespace common.ims.model;

// A bundle's entries by their kind, for views that show them one by one.
public sealed partial class IMSGoodsList
{
    /// <summary>How many entries the kind has. The coins count as one entry, since only the first amount is the bundle's.</summary>
    public int CountOf(GoodsListType kind) => kind == GoodsListType.CoinsGood
        ? Math.Min(1, Coins.Count)
        : GoodsByKind.Where(goods => goods.Kind == kind).Sum(goods => goods.Entries.Count);

    /// <summary>A new bundle with one entry of this one.</summary>
    public IMSGoodsList Only(GoodsListType kind, int index) => kind switch
    {
        GoodsListType.Vouchers => new() { Vouchers = [Vouchers[index]] },
        GoodsListType.Items => new() { InventoryItems = [InventoryItems[index]] },
        GoodsListType.FakeGoods => new() { FakeGoods = [FakeGoods[index]] },
        GoodsListType.Packs => new() { Packs = [Packs[index]] },
        GoodsListType.Decks => new() { Decks = [Decks[index]] },
        GoodsListType.AdditionalCoins => new() { AdditionalCoins = [AdditionalCoins[index]] },
        GoodsListType.RemoveAds => new() { RemoveAds = [RemoveAds[index]] },
        GoodsListType.TopicalPoints => new() { TopicalItems = [TopicalItems[index]] },
        GoodsListType.LootBoxes => new() { LootBoxes = [LootBoxes[index]] },
        GoodsListType.TopicalHearts => new() { TopicalHearts = [TopicalHearts[index]] },
        GoodsListType.CoinsGood => new() { Coins = [Coins[index]] },
        GoodsListType.MiniGameGems => new() { MiniGameGems = [MiniGameGems[index]] },
        GoodsListType.MiniGameTickets => new() { MiniGameTickets = [MiniGameTickets[index]] },
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "This is no kind of goods."),
    };
}
