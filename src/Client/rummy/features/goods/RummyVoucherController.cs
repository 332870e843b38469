using cardGames;
using common;
using common.models;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Knows which vouchers pay for which table.</summary>
public sealed class RummyVoucherController : CardGamesVoucherController
{
    public static new RummyVoucherController Instance => Singles.Get<RummyVoucherController>();

    public VouchersGroup? GetVouchersByRummyMatch(IRummyMatch match) => NotBuilt.YetReturns<VouchersGroup?>(null);
}
