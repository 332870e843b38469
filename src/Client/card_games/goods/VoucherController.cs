using Engine;

namespace common.controllers;

/// <summary>Has the looks of a group of vouchers. Each template has a <c>VoucherView</c> on its root.</summary>
public abstract class VoucherController : Component
{
    public static VoucherController Instance => Singles.Get<VoucherController>();

    public Template VoucherViewWithTimer { get => field ?? Host.Templates.Find("VoucherWithTimer"); set; }

    public Template VoucherViewWithoutTimer { get => field ?? Host.Templates.Find("Voucher"); set; }

    public Template SmallVoucherViewWithTimer => Host.Templates.Find("SmallVoucherWithTimer");

    public Template SmallVoucherViewWithoutTimer => Host.Templates.Find("SmallVoucher");

    protected override void OnCreated() => Singles.Newest(this);
}
