/*
 * Tags the lists of IMSGoodsList, whose CountOf and Only take a kind; Only throws for Invalid.
 */
namespace common.ims.model;

public enum GoodsListType
{
    Vouchers = 0,
    Items = 1,
    FakeGoods = 2,
    Packs = 3,
    Decks = 4,
    AdditionalCoins = 5,
    RemoveAds = 6,
    TopicalPoints = 7,
    LootBoxes = 8,
    TopicalHearts = 9,
    CoinsGood = 10,
    MiniGameGems = 11,
    MiniGameTickets = 12,
    Invalid = 13,
}
