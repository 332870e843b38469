using common;
using Engine;

namespace cardGames;

/// <summary>The player's vouchers for free matches.</summary>
public abstract class CardGamesVoucherController : Component
{
    public static CardGamesVoucherController Instance => Singles.Get<CardGamesVoucherController>();

    public void UseVoucher(string voucherId) => NotBuilt.Yet();

    public event Action? OnVouchersAdded { add => NotBuilt.Yet(); remove { } }

    protected override void OnCreated() => Singles.First(this);
}
