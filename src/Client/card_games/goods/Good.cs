/*
 * Turns a bundle into entries of picture, amount and name that a cell can show without knowing
 * their kind. KindsOf walks the lists in a fixed order, which becomes the order of the cells:
 * packs, voucher groups, coin bonuses, ad-free periods and fake goods get an entry each, the other
 * kinds one total. It runs lazily, so the lists must not change while a caller enumerates it.
 */
using common.ims.model;
using common.models;
using common.utils;

namespace common;

/// <summary>One kind of goods as players see it.</summary>
/// <param name="Icon">The name of its picture after "icon-".</param>
internal sealed record Good(string Icon, string Amount, string Name)
{
    public static Good Coins(long amount) => Of("coin", amount, "Coin");

    /// <summary>Everything but the coins.</summary>
    public static IEnumerable<Good> KindsOf(IMSGoodsList goods)
    {
        foreach (var pack in goods.Packs)
            yield return Of("pack", pack.quantity, "Pack");
        // A group keeps its value when its last voucher is gone, hence the check. Three vouchers
        // of 500 give the amount for 500 and "3 vouchers", not 1500.
        foreach (var group in goods.Vouchers.Where(group => group.Count > 0))
            yield return new("voucher", FormatUtils.FormatBuyIn(group.VouchersValue), group.Count == 1 ? "Voucher" : $"{group.Count} vouchers");
        if (goods.Decks.Count > 0)
            yield return Of("cards", goods.Decks.Count, "Deck");
        if (goods.InventoryItems.Count > 0)
            yield return Of("hat", goods.InventoryItems.Count, "Item");
        foreach (var coins in goods.AdditionalCoins)
            yield return new("coin", coins.IsValueSet ? "+" + FormatUtils.FormatPrice(coins.Value) : $"+{coins.Percentage}%", "Coins");
        if (goods.LootBoxes.Count > 0)
            yield return Of("chest", goods.LootBoxes.Count, "Chest");
        if (goods.MiniGameGems.Count > 0)
            yield return Of("gem", goods.MiniGameGems.Sum(gem => gem.Amount), "Gem");
        if (goods.MiniGameTickets.Count > 0)
            yield return Of("event", goods.MiniGameTickets.Sum(ticket => ticket.Amount), "Ticket");
        if (goods.TopicalItems.Count > 0)
            yield return Of("quest", goods.TopicalItems.Sum(item => item.Amount), "Point");
        if (goods.TopicalHearts.Count > 0)
            yield return Of("event", goods.TopicalHearts.Sum(), "Heart");
        foreach (var period in goods.RemoveAds)
            yield return new("check", period.Duration == RemoveAds.PERMANENT_DURATION ? "For ever" : $"{period.Duration} days", "No ads");
        foreach (var good in goods.FakeGoods)
            yield return new("gift", good.Quantity > 0 ? FormatUtils.FormatBalance(good.Quantity) : "", good.Header);
    }

    /// <summary>
    /// Adds a plain "s" unless the amount is 1, so 0 gives "Coins"; names passed in must form their
    /// plural that way.
    /// </summary>
    private static Good Of(string icon, long amount, string one) => new(icon, FormatUtils.FormatBalance(amount), amount == 1 ? one : one + "s");
}
