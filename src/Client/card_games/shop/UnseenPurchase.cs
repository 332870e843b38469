using common;
using common.controllers;
using common.ims.model;
using common.models;

namespace cardGames;

/// <summary>
/// A credited purchase whose result the player has still to see. The cashier makes one for every payment, whether somebody waited for it or it
/// came late. Whoever takes it shows the result exactly once: in his own way, or by <see cref="Show"/>.
/// </summary>
/// <param name="seller">The popup that has sold the goods, if the result is to take its place.</param>
public sealed class UnseenPurchase(CashierController cashier, IMSGoodsList goods, PopupBase? seller)
{
    private IMSGoodsList? followers;
    private bool wasOpened;

    public IMSGoodsList Goods => goods;

    public PopupBase? Seller => seller;

    /// <summary>The payment came too late for its seller.</summary>
    public bool IsRestored { get; init; }

    /// <summary>The coins, which the box shows when the player sees the result. None if an earlier answer has brought them.</summary>
    public CoinHold? UnseenCoins { get; init; }

    /// <summary>Set it when the seller shows the result in his own way, in the step in which the coins begin to fly.</summary>
    public bool IsSeen
    {
        get;
        set
        {
            field = value;
            UnseenCoins?.Coins = 0;
        }
    }

    /// <summary>From now on this result contains the other one.</summary>
    public void Add(UnseenPurchase next)
    {
        followers = next.Goods;
        UnseenCoins?.Coins += next.UnseenCoins?.Coins ?? 0;
        next.IsSeen = true;
    }

    /// <summary>Opens the result's popup as soon as the player can see it. Does nothing if he has seen the result already.</summary>
    public void Show()
    {
        if (wasOpened || IsSeen)
            return;
        wasOpened = true;
        cashier.OpenResult(this, followers == null ? goods : goods + followers);
    }
}
