/*
 * Builds bundles of goods with fixed contents, so that a scene or test gets the same prizes
 * whenever it asks. Some is the small bundle, Many adds more to it, and Kinds collects one good
 * after another up to a count. Pack and Vouchers make the parts that the bundles share.
 */
using common.ims.model;
using common.models;

namespace Gallery.popups;

/// <summary>Bundles for scenes and tests. Their avatar item is shown only once the wardrobe is loaded.</summary>
public static class SampleGoods
{
    public const int AvatarItem = 4101;

    public static IMSGoodsList Some() => new()
    {
        CoinsValue = 5000,
        Packs = { Pack(rarity: 3, quantity: 2) },
        Vouchers = { Vouchers(500) },
        MiniGameGems = { new(1, 15) },
    };

    public static IMSGoodsList Many() => Some() + new IMSGoodsList
    {
        Vouchers = { Vouchers(2500), Vouchers(10000) },
        MiniGameTickets = { new(1, 3) },
    };

    /// <summary>One good of each of the first kinds; there are thirteen with the coins.</summary>
    public static IMSGoodsList Kinds(int count = 13)
    {
        var goods = new IMSGoodsList();
        // The order is part of the contract: Take cuts from the front, so Kinds(2) holds packs and
        // vouchers only, and coins come in at 13. Zero gives an empty list, and a larger count
        // than 13 adds nothing more.
        Action[] kinds =
        [
            () => goods.Packs.Add(Pack(rarity: 4, quantity: 2)),
            () => goods.Vouchers.Add(Vouchers(2500, count: 3)),
            () => goods.InventoryItems.Add(AvatarItem),
            () => goods.Decks.Add(decks.DeckPopupScene.ModelOf(LocalServer.DeckDesign.Seaside)),
            () => goods.AdditionalCoins.Add(new(AdditionalCoins.ACType.Sum, percentage: 25, n_games: 3, value: 0)),
            () => goods.RemoveAds.Add(new(7)),
            () => goods.TopicalItems.Add(new(1, 120)),
            () => goods.LootBoxes.Add(new()),
            () => goods.TopicalHearts.Add(5),
            () => goods.MiniGameGems.Add(new(1, 40)),
            () => goods.MiniGameTickets.Add(new(1, 3)),
            () => goods.FakeGoods.Add(new("1", 1)),
            () => goods.CoinsValue = 25000,
        ];
        foreach (var add in kinds.Take(count))
            add();
        return goods;
    }

    /// <summary>
    /// The pack grows with its rarity: rarity 4 means five cards, one of them of that rarity.
    /// </summary>
    public static PackModel Pack(int rarity, int quantity = 1) => new(quantity: quantity, numCardInPack: rarity + 1, maxRarity: rarity, maxRarityNumCards: 1);

    public static VouchersGroup Vouchers(int value, int count = 1)
    {
        var group = new VouchersGroup();
        for (var added = 0; added < count; added++)
            group.AddVoucher(new(value));
        return group;
    }
}
