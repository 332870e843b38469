using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Minigame;

/// <summary>Recognises the boxes that steer the game instead of holding a prize. Only the first good of a box counts.</summary>
public static class MiniGameGoodsUtilities
{
    public const int FAKE_GOOD_ID_SKULL = 40;
    public const int FAKE_GOOD_ID_SKIP_ONE_LEVEL = 41;
    public const int FAKE_GOOD_ID_WIN_ALL = 42;
    public const int FAKE_GOOD_ID_HEART = 12345;

    public static bool IsFakeItem(this VelmoraGoodsList goods) => FakeId(goods) != null;

    public static bool IsFakeFailItem(this VelmoraGoodsList goods) => FakeId(goods) == FAKE_GOOD_ID_SKULL;

    public static bool IsSkipLevelItem(this VelmoraGoodsList goods) => FakeId(goods) == FAKE_GOOD_ID_SKIP_ONE_LEVEL;

    public static bool IsCollectAllItem(this VelmoraGoodsList goods) => FakeId(goods) == FAKE_GOOD_ID_WIN_ALL;

    private static int? FakeId(VelmoraGoodsList goods) => goods.Goods is [{ TypeCode: GoodFake.GOOD_FAKE } first, ..] ? first.ID : null;
}
