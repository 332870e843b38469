/*
 * Turns a goods list into a row of cells below its node. SetData clears the old cells, has KindsOf
 * flatten the bundle into Good records of icon, amount and name, scales the row to the parent's
 * width and opens a cell for each record. The order in which KindsOf yields is the order of the
 * cells.
 */
using common.ims.model;
using common.models;
using Engine;

namespace common;

/// <summary>Shows a bundle of goods, a cell for each kind.</summary>
[Element]
public sealed class GoodsListPanelsView : Component
{
    private const float WidthOfCell = 152;

    public Template m_cell = null!;

    /// <param name="showTooltip">Explains each kind while the pointer rests on it.</param>
    /// <param name="fromClient">The bundle was made here and not by the server; only larger panels treat it differently.</param>
    /// <param name="dontReduceSize">Otherwise many kinds get smaller cells, so that all lie in one row.</param>
    public void SetData(IMSGoodsList goodsList, bool showTooltip, bool fromClient, bool dontReduceSize)
    {
        Node.DestroyChildren();
        // Made a list first because the scale needs the count before any cell exists.
        var goods = KindsOf(goodsList).ToList();
        var room = Node.Parent?.Width ?? float.PositiveInfinity;
        // Only ever shrinks: five kinds need 760 units, so a parent 608 wide gives 0.8. Without a
        // parent the room is infinite and the scale stays 1.
        Node.Scale = new(dontReduceSize ? 1 : Math.Min(1, room / (goods.Count * WidthOfCell)));
        foreach (var good in goods)
        {
            var cell = m_cell.Open<GoodsCell>(Node);
            cell.Show(good);
            if (showTooltip)
                cell.Node.Add<Tooltip>(tooltip => tooltip.Text = $"{good.Amount} {good.Name}".Trim());
        }
    }

    private static IEnumerable<Good> KindsOf(IMSGoodsList goods)
    {
        if (goods.TotalCoinsValue > 0)
            yield return Good.Of("coin", goods.TotalCoinsValue, "Coin");
        foreach (var pack in goods.Packs)
            yield return Good.Of("pack", pack.quantity, "Pack");
        // The amount is what the group is worth, so the number of vouchers goes into the name:
        // three worth 5000 give "5,000" and "3 vouchers".
        foreach (var group in goods.Vouchers.Where(group => group.Count > 0))
            yield return new("voucher", Good.Format(group.VouchersValue), group.Count == 1 ? "Voucher" : $"{group.Count} vouchers");
        if (goods.Decks.Count > 0)
            yield return Good.Of("cards", goods.Decks.Count, "Deck");
        if (goods.InventoryItems.Count > 0)
            yield return Good.Of("hat", goods.InventoryItems.Count, "Item");
        if (goods.LootBoxes.Count > 0)
            yield return Good.Of("chest", goods.LootBoxes.Count, "Chest");
        // The list's count only decides whether there is a cell; the figure is the sum of the
        // entries' amounts.
        if (goods.MiniGameGems.Count > 0)
            yield return Good.Of("gem", goods.MiniGameGems.Sum(gem => gem.Amount), "Gem");
        if (goods.MiniGameTickets.Count > 0)
            yield return Good.Of("event", goods.MiniGameTickets.Sum(ticket => ticket.Amount), "Ticket");
        if (goods.TopicalItems.Count > 0)
            yield return Good.Of("quest", goods.TopicalItems.Sum(item => item.Amount), "Point");
        if (goods.TopicalHearts.Count > 0)
            yield return Good.Of("event", goods.TopicalHearts.Sum(), "Heart");
        foreach (var period in goods.RemoveAds)
            yield return new("check", period.Duration == RemoveAds.PERMANENT_DURATION ? "For ever" : $"{period.Duration} days", "No ads");
        // Without a quantity the amount stays empty, and the Trim in SetData removes the space
        // this leaves before the name in the tooltip.
        foreach (var good in goods.FakeGoods)
            yield return new("gift", good.Quantity > 0 ? Good.Format(good.Quantity) : "", good.Header);
    }
}

/// <param name="Icon">The name of its picture after "icon-".</param>
internal sealed record Good(string Icon, string Amount, string Name)
{
    /// <summary>
    /// Any amount but 1 takes the plural, zero included: "1 Pack", "0 Packs".
    /// </summary>
    public static Good Of(string icon, long amount, string one) => new(icon, Format(amount), amount == 1 ? one : one + "s");

    public static string Format(long amount) => amount.ToString("#,##0");
}
