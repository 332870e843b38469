using System.Collections;
using common.models;

namespace common.ims.model;

/// <summary>What the player gets: a reward, the content of an offer, the result of a purchase.</summary>
public sealed partial class IMSGoodsList
{
    private const int MostGoodsInSmallPanel = 3;

    public IMSGoodsList() { }

    /// <summary>Has lists of its own with the same entries. Factors and flags belong to the original alone.</summary>
    public IMSGoodsList(IMSGoodsList goods)
    {
        Coins = [.. goods.Coins];
        Vouchers = [.. goods.Vouchers];
        FakeGoods = [.. goods.FakeGoods];
        InventoryItems = [.. goods.InventoryItems];
        Packs = [.. goods.Packs];
        Decks = [.. goods.Decks];
        AdditionalCoins = [.. goods.AdditionalCoins];
        RemoveAds = [.. goods.RemoveAds];
        TopicalItems = [.. goods.TopicalItems];
        LootBoxes = [.. goods.LootBoxes];
        TopicalHearts = [.. goods.TopicalHearts];
        MiniGameGems = [.. goods.MiniGameGems];
        MiniGameTickets = [.. goods.MiniGameTickets];
    }

    /// <summary>The first amount is the bundle's; in offers the others are what a draw can give instead.</summary>
    public List<long> Coins { get; set; } = [];

    /// <summary>The factor of each amount of coins.</summary>
    public List<float> Factors { get; set; } = [];

    public List<VouchersGroup> Vouchers { get; set; } = [];

    public List<FakeGoods> FakeGoods { get; set; } = [];

    /// <summary>Ids of avatar items and the like.</summary>
    public List<int> InventoryItems { get; set; } = [];

    public List<PackModel> Packs { get; set; } = [];

    public List<CardDeckModel> Decks { get; set; } = [];

    public List<AdditionalCoins> AdditionalCoins { get; set; } = [];

    public List<RemoveAds> RemoveAds { get; set; } = [];

    public List<TopicalItem> TopicalItems { get; set; } = [];

    public List<LootBox> LootBoxes { get; set; } = [];

    public List<int> TopicalHearts { get; set; } = [];

    public List<MiniGameGem> MiniGameGems { get; set; } = [];

    public List<MiniGameTicket> MiniGameTickets { get; set; } = [];

    /// <summary>A mini-game reveals the prize.</summary>
    public bool MGAP { get; set; }

    /// <summary>The bundle belongs to a purchase mission.</summary>
    public bool BC { get; set; }

    public long CoinsValue
    {
        get => Coins.FirstOrDefault();
        set
        {
            if (Coins.Count == 0)
                Coins.Add(value);
            else
                Coins[0] = value;
        }
    }

    public long TotalCoinsValue => CoinsValue + AdditionalCoins.Sum(coins => coins.Value);

    /// <summary>Counts entries, not their quantities.</summary>
    public int CountOfGoods => GoodsByKind.Sum(goods => goods.Entries.Count);

    public bool HasNonCoinsItems => CountOfGoods > 0;

    public bool IsEmpty => CoinsValue == 0 && !HasNonCoinsItems;

    /// <summary>The kind that stands for the whole bundle comes first.</summary>
    private IEnumerable<(GoodsListType Kind, ICollection Entries)> GoodsByKind =>
    [
        (GoodsListType.Packs, Packs),
        (GoodsListType.Decks, Decks),
        (GoodsListType.Items, InventoryItems),
        (GoodsListType.Vouchers, Vouchers),
        (GoodsListType.AdditionalCoins, AdditionalCoins),
        (GoodsListType.RemoveAds, RemoveAds),
        (GoodsListType.TopicalPoints, TopicalItems),
        (GoodsListType.LootBoxes, LootBoxes),
        (GoodsListType.TopicalHearts, TopicalHearts),
        (GoodsListType.MiniGameGems, MiniGameGems),
        (GoodsListType.MiniGameTickets, MiniGameTickets),
        (GoodsListType.FakeGoods, FakeGoods),
    ];

    public PanelType GetCurrentItemType() => (CoinsValue > 0, CountOfGoods) switch
    {
        (false, <= MostGoodsInSmallPanel) => PanelType.Goods_Small,
        (false, _) => PanelType.Goods_Large,
        (true, 0) => PanelType.Coins,
        (true, <= MostGoodsInSmallPanel) => PanelType.Coins_Goods_Small,
        (true, _) => PanelType.Coins_Goods_Large,
    };

    /// <summary>The kind that stands for the whole bundle; a bundle without goods counts as fake ones.</summary>
    /// <param name="index">The entry of that kind to show: the best pack, otherwise the first.</param>
    public GoodsListType GetTypeFromGoods(out int index)
    {
        var highestRank = Packs.Select(pack => pack.Rank()).DefaultIfEmpty().Max();
        index = highestRank > 0 ? Packs.FindIndex(pack => pack.Rank() == highestRank) : 0;
        return GoodsByKind.FirstOrDefault(goods => goods.Entries.Count > 0, (GoodsListType.FakeGoods, FakeGoods)).Kind;
    }

    /// <returns>How many packs were removed.</returns>
    public int KeepFirstPackOnly(IMSGoodsList imsGoodsList)
    {
        var others = Math.Max(0, imsGoodsList.Packs.Count - 1);
        imsGoodsList.Packs.RemoveRange(imsGoodsList.Packs.Count - others, others);
        return others;
    }
}
