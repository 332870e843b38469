/*
 * Checks that a VouchersGroup sorts its vouchers by expiry, refuses a different value and drops
 * what has expired, while a counter follows its update event.
 */
using common.models;

namespace Client.Tests;

public sealed class VoucherTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void AGroupHoldsVouchersOfOneValueTheFirstToExpireFirst()
    {
        var now = run.Host.Now.UtcDateTime;
        var group = new VouchersGroup();
        var updates = 0;
        group.OnVoucherUpdate += () => updates++;
        foreach (var hours in new[] { 3, 1, 2 })
            group.AddVoucher(new($"{hours}h", now.AddHours(hours), 500));
        Assert.Equal(["1h", "2h", "3h"], group.Vouchers.Select(voucher => voucher.Id));
        Assert.Equal("Cannot add voucher with value 100 to list with value 500", Assert.Throws<ArgumentException>(() => group.AddVoucher(new(100))).Message);

        // The clock now stands exactly at the expiry of "1h", and that already counts as expired:
        // the voucher can't be found below.
        run.Host.Now = run.Host.Now.AddHours(1);
        group.RemoveExpiredVouchers();
        group.RemoveExpiredVouchers();
        Assert.Equal(5, updates);
        Assert.Null(group.RemoveVoucherById("1h"));
        // The tuple is evaluated from left to right, so updates is read after the removal and
        // includes it.
        Assert.Equal(("2h", 6), (group.RemoveVoucherById("2h")!.Id, updates));
        Assert.Equal(now.AddHours(3), group.EarliestExpireTime);
    }
}
