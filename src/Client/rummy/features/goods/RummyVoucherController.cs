using cardGames;
using cardGames.models;
using common.models;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Knows which vouchers pay for which table.</summary>
public sealed class RummyVoucherController : CardGamesVoucherController
{
    public static new RummyVoucherController Instance => Singles.Get<RummyVoucherController>();

    /// <summary>Returns the group that pays for the table, or null. The first group that fits decides, also if it is only for special tables and this is none.</summary>
    public VouchersGroup? GetVouchersByRummyMatch(IRummyMatch? rummyMatch)
    {
        if (rummyMatch is not SingleMatch match)
            return null;
        var group = Groups.Find(group => group.Count > 0 && group.VouchersValue == match.Buy_in && Admits(group.TableFilterData as RummyTableFilterData));
        return group?.TableFilterData?.SpecialOnly == true && !match.Is_special ? null : group;

        bool Admits(RummyTableFilterData? filter) =>
            filter == null || (filter.IsVariantContained(rummyMatch.Variant) && filter.IsSubVariantContained(rummyMatch.SubVariant));
    }
}
