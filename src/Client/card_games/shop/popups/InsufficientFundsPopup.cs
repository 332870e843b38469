using common;
using common.controllers;
using common.controllers.purchase;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Offers the package that covers the coins which a player lacks for a table. Where a text of its template has "{0}", the value goes there.</summary>
public class InsufficientFundsPopup : PopupBase
{
    /// <summary>Tells the server that a purchase has begun in this popup.</summary>
    private const string Origin = "102";

    private PurchaseTrackingData m_purchaseTrackingData;
    private Action? m_cancel_selected;

    public Text m_missing_amount_text = null!;
    public Text m_coin_amount_text = null!;
    public Text m_money_amount_text = null!;
    public Text m_bonus_amount_text = null!;
    public Node m_bonus_container = null!;
    public Picture m_heap = null!;

    protected CashierItem m_cashier_item { get; private set; } = new();

    protected long Coins => CoinsOf(m_cashier_item);

    /// <summary>
    /// Returns the cashier's optimum package if that covers the gap; else the first one that is greater than the gap, or the last one.
    /// Null if the cashier has no packages.
    /// </summary>
    public static CashierItem? ChoosePackage(Cashier cashier, long delta)
    {
        var packages = cashier.Cashier_packages;
        if (cashier.Optimum_group != 0 && packages.ElementAtOrDefault(cashier.Optimum_group) is { } optimum && CoinsOf(optimum) >= delta)
            return optimum;
        return packages.Find(package => CoinsOf(package) > delta) ?? packages.LastOrDefault();
    }

    /// <param name="cashier">Has at least one package.</param>
    /// <param name="delta">The coins that are missing.</param>
    /// <param name="cancel_selected_delegate">Runs if the player declines.</param>
    public void CreateMessageAndButton(Cashier cashier, long delta, Action? cancel_selected_delegate)
    {
        m_cancel_selected = cancel_selected_delegate;
        m_cashier_item = ChoosePackage(cashier, delta) ?? throw new ArgumentException("The cashier has no package to offer.");
        m_purchaseTrackingData = new(cashier.ImsMetadata, imsActionValue: m_cashier_item.ImsActionValue, clientMetaData: Origin);
        m_heap.Art = CoinHeap.ArtFor(Coins);
        m_bonus_container.Active = m_cashier_item.Bonus != 0;
        FillIn(m_bonus_amount_text, m_cashier_item.Bonus);
        FillTexts(delta);
    }

    public void CashierClicked() => CashierController.Instance.BuyPackage(m_cashier_item.Id ?? "", m_purchaseTrackingData, showPurchasePopup: true, AddMode.ShowAndRemove);

    public override void CloseButtonClicked()
    {
        if (IsClosing)
            return;
        Host.Raise(m_cancel_selected);
        Leave();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        var cashier = CashierController.Instance;
        cashier.PurchaseCompleted += OnPurchaseCompleted;
        AtEnd(() => cashier.PurchaseCompleted -= OnPurchaseCompleted);
    }

    protected static void FillIn(Text text, object? value) => text.Content = text.Content.Replace("{0}", $"{value}");

    protected virtual void FillTexts(long delta)
    {
        m_missing_amount_text.Content = $"You need at least <color=yellow><sprite=1>{FormatUtils.FormatBalance(delta)}</color> more to play.";
        FillIn(m_coin_amount_text, FormatUtils.FormatBalance(Coins));
        m_money_amount_text.Content = PurchaseController.Instance.GetLocalizedPrice(m_cashier_item.Price, m_cashier_item.Id);
    }

    private static long CoinsOf(CashierItem package) => package.GoodsList?.CoinsValue ?? 0;

    // The result of a late payment lies over this offer, which is out of date then. It must not seem to be the last popup to close, so the result comes first.
    private void OnPurchaseCompleted(string packageId, IMSGoodsList goods)
    {
        if (packageId == m_cashier_item.Id)
            InvokingUtils.InvokeNextFrame(Leave, this);
    }
}

/// <summary>The second look of the offer, which always names its price in US dollars.</summary>
public sealed class AltInsufficientFundsPopup : InsufficientFundsPopup
{
    protected override void FillTexts(long delta)
    {
        m_missing_amount_text.Content = $"You need at least <sprite=0><b><color=metal-light>{FormatUtils.FormatBalance(delta)}</color></b> more to play!";
        m_coin_amount_text.Content = "<sprite=0>" + FormatUtils.FormatBalance(Coins);
        FillIn(m_money_amount_text, m_cashier_item.Price);
    }
}
