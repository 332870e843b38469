using common.ims.model;
using common.models;

namespace Gallery.popups;

internal static class SampleGoods
{
    public static IMSGoodsList Some() => new()
    {
        CoinsValue = 5000,
        Packs = { new(quantity: 2) },
        Vouchers = { Voucher(500) },
        MiniGameGems = { new(1, 15) },
        InventoryItems = { 7 },
    };

    public static IMSGoodsList Many() => Some() + new IMSGoodsList
    {
        Vouchers = { Voucher(2500), Voucher(10000) },
        MiniGameTickets = { new(1, 3) },
    };

    private static VouchersGroup Voucher(int value)
    {
        var group = new VouchersGroup();
        group.AddVoucher(new(value));
        return group;
    }
}
