using cardGames.models;
using common;
using common.controllers;
using common.models;
using Engine;

namespace cardGames;

/// <summary>Keeps the player's vouchers for free matches: merges new ones, and removes those that are used or have expired. Empty groups stay.</summary>
public abstract class CardGamesVoucherController : VoucherController
{
    private const double SecondsAfterExpiry = 1;
    private const double ShortestWait = .01;

    private Engine.Timer? expiryWait;

    public static new CardGamesVoucherController Instance => Singles.Get<CardGamesVoucherController>();

    /// <summary>Raised after every merge, also of an empty list.</summary>
    public event Action? OnVouchersAdded;

    protected static List<VouchersGroup> Groups => ModelManager.Instance.Vouchers;

    protected override void OnCreated()
    {
        base.OnCreated();
        var background = BackgroundController.Instance;
        background.OnBackFromBackground += OnBackFromBackground;
        AtEnd(() => background.OnBackFromBackground -= OnBackFromBackground);
    }

    /// <param name="clearFirst">The list is complete, as that of a login, and replaces the stored one.</param>
    public void NewVouchersReceived(List<VouchersGroup> vouchers, bool clearFirst)
    {
        if (clearFirst)
            Groups.Clear();
        foreach (var incoming in vouchers)
        {
            var matching = Groups.FindAll(group => group.VouchersValue == incoming.VouchersValue && group.TableFilterData == incoming.TableFilterData);
            matching.ForEach(group => group.AddVouchersGroup(incoming));
            if (matching.Count == 0)
                Groups.Add(new(incoming));
            LoggerController.Write($"New voucher received: {incoming} Type: {incoming.VoucherType}");
        }
        FindEarliestVoucherExpiration();
        Host.Raise(OnVouchersAdded);
    }

    /// <summary>An id that no group holds changes nothing.</summary>
    public void UseVoucher(string voucherId) => Groups.Find(group => group.Vouchers.Exists(voucher => voucher.Id == voucherId))?.RemoveVoucherById(voucherId);

    private void FindEarliestVoucherExpiration()
    {
        expiryWait?.Cancel();
        if (Groups.Where(group => group.Count > 0).MinBy(group => group.EarliestExpireTime) is not { } first)
            return;
        var seconds = Math.Max(ShortestWait, (first.EarliestExpireTime - Host.Time.Now.UtcDateTime).TotalSeconds + SecondsAfterExpiry);
        // By the time of day: a voucher that expired while the machine slept would be taken for the one that pays for the next match.
        // Without a pause the removal would run inside this call, and the wait that it starts would be lost.
        expiryWait = Delay(seconds, () =>
        {
            Groups.ToList().ForEach(group => group.RemoveExpiredVouchers());
            FindEarliestVoucherExpiration();
        }, Clock.Wall);
    }

    // The clock may have been set meanwhile.
    private void OnBackFromBackground(bool hasSessionEnded, TimeSpan absence)
    {
        FindEarliestVoucherExpiration();
        LoggerController.Write("VoucherController OnBackFromBackground");
    }
}
