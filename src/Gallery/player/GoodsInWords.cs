/*
 * Turns a list of goods into one line of text: kinds with a count of zero drop out, a count of one
 * stays singular, and percentages of additional coins follow at the end. Without any goods the
 * result is empty.
 */
using common.ims.model;
using common.utils;

namespace Gallery.player;

internal static class GoodsInWords
{
    /// <summary>"5,000 coins, 2 packs".</summary>
    public static string Of(IMSGoodsList goods) => string.Join(", ", new (long Count, string One)[]
    {
        (goods.CoinsValue, "coin"),
        (goods.Packs.Sum(pack => pack.quantity), "pack"),
        (goods.Vouchers.Sum(group => group.Count), "voucher"),
        (goods.InventoryItems.Count, "item"),
        (goods.MiniGameGems.Sum(gem => gem.Amount), "gem"),
    }.Where(part => part.Count != 0).Select(part => $"{FormatUtils.FormatBalance(part.Count)} {part.One}{(part.Count == 1 ? "" : "s")}")
        .Concat(goods.AdditionalCoins.Select(coins => $"{coins.Percentage}% more coins")));
}
