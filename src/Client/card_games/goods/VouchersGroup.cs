using Engine;

namespace common.models;

/// <summary>An entry ticket for a table.</summary>
/// <param name="Value">The buy-in that it pays.</param>
public sealed record Voucher(string Id, DateTime ExpireTime, int Value)
{
    public Voucher(int value) : this("", default, value) { }

    public override string ToString() => $"[Voucher: id={Id}, value={Value}, expiration={ExpireTime}]";
}

/// <summary>Vouchers of one value for the same tables, the first to expire first.</summary>
public sealed class VouchersGroup
{
    public enum VoucherTypes { C, P }

    public VouchersGroup() { }

    public VouchersGroup(VouchersGroup group)
    {
        VouchersValue = group.VouchersValue;
        TableFilterData = group.TableFilterData;
        VoucherType = group.VoucherType;
        AddVouchersGroup(group);
    }

    public event Action? OnVoucherUpdate;

    public List<Voucher> Vouchers { get; set; } = [];

    /// <summary>-1 before the first voucher. Remains when the last one is gone.</summary>
    public int VouchersValue { get; set; } = -1;

    public TableFilterData? TableFilterData { get; set; }

    /// <summary>The name of one of the <see cref="VoucherTypes"/>.</summary>
    public string VoucherType { get; set; } = nameof(VoucherTypes.C);

    public int Count => Vouchers.Count;

    public DateTime EarliestExpireTime => Vouchers.Count == 0 ? Now : Vouchers[0].ExpireTime;

    private static DateTime Now => Host.Current.Time.Now.UtcDateTime;

    public void AddVoucher(Voucher voucher)
    {
        if (VouchersValue > 0 && VouchersValue != voucher.Value)
            throw new ArgumentException($"Cannot add voucher with value {voucher.Value} to list with value {VouchersValue}");
        Vouchers.Insert(Vouchers.FindLastIndex(other => CompareVouchersByDate(other, voucher) <= 0) + 1, voucher);
        VouchersValue = voucher.Value;
        TellUpdate();
    }

    public void AddVouchersGroup(VouchersGroup group) => group.Vouchers.Each(AddVoucher);

    /// <summary>Tells the listeners in any case.</summary>
    public void RemoveExpiredVouchers()
    {
        var now = Now;
        Vouchers.RemoveAll(voucher => voucher.ExpireTime <= now);
        TellUpdate();
    }

    /// <returns>None when there is no such voucher.</returns>
    public Voucher? RemoveVoucherById(string id)
    {
        if (Vouchers.Find(voucher => voucher.Id == id) is not { } found)
            return null;
        Vouchers.Remove(found);
        TellUpdate();
        return found;
    }

    public static int CompareVouchersByDate(Voucher a, Voucher b) => a.ExpireTime.CompareTo(b.ExpireTime);

    public override string ToString() => "VoucherGroup: " + Vouchers.Join(",");

    private void TellUpdate()
    {
        if (OnVoucherUpdate != null)
            Host.Current.Raise(OnVoucherUpdate);
    }
}
