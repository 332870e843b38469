using common;
using common.controllers;
using common.ims.model;

namespace cardGames;

/// <summary>
/// A credited purchase whose result the player has still to see. The cashier makes one for every payment, whether somebody waited for it or it
/// came late. Whoever takes it shows the result exactly once: in his own way, or by <see cref="Show"/>.
/// </summary>
/// <param name="seller">The popup that has sold the goods, if the result is to take its place.</param>
public sealed class UnseenPurchase(CashierController cashier, IMSGoodsList goods, PopupBase? seller)
{
    private IMSGoodsList? followers;

    public IMSGoodsList Goods => goods;

    /// <summary>The payment came too late for its seller.</summary>
    public bool IsRestored { get; init; }

    /// <summary>False if an earlier answer has brought the coins, so that they must not fly once more.</summary>
    public bool HasNewCoins { get; init; }

    /// <summary>Set it when the seller has shown the result in his own way.</summary>
    public bool IsSeen { get; set; }

    /// <summary>For whatever opens because of this purchase: only its seller goes for it, and anything else that the player looks at stays below.</summary>
    public AddMode AddMode => seller != null && seller == PopupManager.Instance.GetOpenPopup ? AddMode.ShowAndRemove : AddMode.ShowAndKeep;

    /// <summary>From now on this result contains the other one.</summary>
    public void Add(UnseenPurchase next)
    {
        followers = next.Goods;
        next.IsSeen = true;
    }

    /// <summary>Opens the result's popup as soon as the player can see it. Does nothing if he has seen the result already.</summary>
    public void Show()
    {
        if (IsSeen)
            return;
        IsSeen = true;
        cashier.OpenResult(this, followers == null ? goods : goods + followers);
    }
}
