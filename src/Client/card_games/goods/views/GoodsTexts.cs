using common.ims.model;
using common.models;
using common.utils;

namespace common.views;

/// <summary>Picks the texts for a good from the content host's catalogue, and puts the good's numbers into them.</summary>
public static class GoodsTexts
{
    private const int AceRarity = 6;

    /// <param name="good">A bundle with one entry, of this kind.</param>
    /// <returns>Empty texts if the catalogue has no usable record.</returns>
    public static (string Title, string Subtitle) Describe(IMSGoodsList good, GoodsListType kind, IEnumerable<TooltipGoodsData> catalogue)
    {
        var (id, type) = KeyOf(good, kind);
        var record = catalogue.FirstOrDefault(record => record.Id == id && (type == null || record.Type == type));
        if (record?.GoodsType != kind)
            return ("", "");
        try
        {
            return Write(good, record);
        }
        catch (FormatException error)
        {
            LoggerController.Error($"A text of the good '{id}' in GoodsData.json has a wrong placeholder: {error.Message}");
            return ("", "");
        }
    }

    private static (string? Id, string? Type) KeyOf(IMSGoodsList good, GoodsListType kind) => kind switch
    {
        GoodsListType.Vouchers => ("V", good.Vouchers[0].VoucherType.IsNullOrEmpty() ? null : good.Vouchers[0].VoucherType),
        GoodsListType.Items => ("I", null),
        GoodsListType.FakeGoods => (good.FakeGoods[0].Id, null),
        GoodsListType.Packs => (good.Packs[0].isJoker ? "KW" : "K", null),
        GoodsListType.Decks => ("CD", "Deck"),
        GoodsListType.AdditionalCoins => ("AC", null),
        GoodsListType.RemoveAds => ("AR", null),
        GoodsListType.TopicalPoints => ("TI", null),
        GoodsListType.LootBoxes => ("CT", null),
        GoodsListType.TopicalHearts => ("PH", null),
        GoodsListType.MiniGameGems => ("G", null),
        GoodsListType.MiniGameTickets => ("T", null),
        _ => (null, null),
    };

    private static (string, string) Write(IMSGoodsList good, TooltipGoodsData record)
    {
        (string, string) Texts(bool isOne, params object[] values) => isOne
            ? (record.Header ?? "", string.Format(record.Body ?? "", values))
            : (record.HeaderMulti ?? "", string.Format(record.BodyMulti ?? "", values));

        return (record.GoodsType, good) switch
        {
            (_, { Vouchers: [var group] }) => Texts(group.Count == 1, FormatUtils.FormatBuyIn(group.VouchersValue)),
            (_, { Packs: [{ isJoker: true } wild] }) => Texts(wild.quantity == 1, wild.maxRarity == AceRarity ? "Ace" : wild.maxRarity + "-kavrels"),
            (_, { Packs: [var pack] }) => Texts(pack.quantity == 1, pack.numCardInPack, pack.maxRarityNumCards, MarksOf(pack.maxRarity)),
            (_, { Decks: [var deck] }) => Texts(isOne: true, deck.Name),
            (_, { AdditionalCoins: [var coins] }) => Texts(coins.N == 1, coins.Percentage, coins.Type == AdditionalCoins.ACType.Sum ? "Sum" : "Max", coins.N),
            (_, { RemoveAds: [{ Duration: RemoveAds.PERMANENT_DURATION }] }) => (record.Header ?? "", string.Format(record.BodySpecial ?? "", [])),
            (_, { RemoveAds: [{ Duration: 1 }] }) => Texts(isOne: true),
            (_, { RemoveAds: [var period] }) => Texts(isOne: false, period.DurationText),
            (_, { TopicalItems: [var points] }) => Texts(points.Amount == 1),
            (GoodsListType.Items or GoodsListType.FakeGoods, _) => (record.Header ?? "", record.Body ?? ""),
            _ => Texts(isOne: true),
        };
    }

    private static string MarksOf(int rarity) =>
        rarity == AceRarity ? "<sprite=0>" : string.Concat(Enumerable.Repeat("<sprite=1>", Math.Clamp(rarity, 0, AceRarity)));
}
