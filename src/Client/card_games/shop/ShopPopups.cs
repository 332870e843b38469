/*
 * Declares the popups around a purchase, for its result, its failure, a balance too small and the
 * question beforehand; openers hand over data through an init method or settable properties.
 */
using common;
using common.controllers;
using common.ims.model;
using Engine;

namespace cardGames.views.popups;

/// <summary>
/// Coins and gems have separate entry points because their targets differ in type; either target
/// may be null.
/// </summary>
public class PurchasePopup : PopupBase
{
    /// <returns>False if there is nothing to show.</returns>
    public bool InitPurchase(long newCoinsBalance, IMSGoodsList goodsList, Template coinTrail, Node? coinBox, bool isRecovery) => NotBuilt.YetReturns(true);

    /// <inheritdoc cref="InitPurchase"/>
    public bool InitPurchaseGems(long newGemsBalance, IMSGoodsList goodsList, Template gemTrail, BalanceCoinTextbox? gemTarget, bool isRecovery) =>
        NotBuilt.YetReturns(true);
}

public class PurchaseFailedPopup : PopupBase
{
    /// <summary>
    /// The reason can be null: PurchaseController reports a late payment without one.
    /// </summary>
    public void Init(PurchaseFailureReason? failReason, bool thirdAttempt) => NotBuilt.Yet();
}

public class InsufficientFundsPopup : PopupBase
{
    public void CreateMessageAndButton(long delta, PopupClosedDelegate? close_delegate, Action? cancel_selected_delegate) => NotBuilt.Yet();
}

public class ItemPurchaseConfirmationPopup : PopupBase
{
    /// <summary>
    /// A plain property, not an event, so assigning a second handler replaces the first.
    /// </summary>
    public Action? OnAccept { get; set; }

    /// <summary>The purchase goes through without the question.</summary>
    public bool m_autoAccept { get; set; }
}
