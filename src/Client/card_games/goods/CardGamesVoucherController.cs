using cardGames.models;
using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>The player's vouchers for free matches.</summary>
public abstract class CardGamesVoucherController : Component
{
    public static CardGamesVoucherController Instance => Singles.Get<CardGamesVoucherController>();

    public void UseVoucher(string voucherId) => NotBuilt.Yet();

    public event Action? OnVouchersAdded { add => NotBuilt.Yet(); remove { } }

    protected override void OnCreated() => Singles.First(this);

    /// <param name="clearFirst">The list is complete, as that of a login, and replaces the stored one.</param>
    public void NewVouchersReceived(List<VouchersGroup> vouchers, bool clearFirst)
    {
        if (clearFirst)
            ModelManager.Instance.Vouchers.Reset(vouchers);
        else
            NotBuilt.Yet();
    }
}
