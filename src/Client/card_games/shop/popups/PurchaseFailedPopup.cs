/*
 * Turns the reason of a failed purchase into a title, a text and a choice of buttons. Init has
 * PageFor pick the page, shows that page's buttons, hides the others and may send a log entry. It
 * also keeps the reason, which the support button later quotes. The other click handlers close the
 * popup, try the purchase again or open the help page.
 */
using common;
using common.controllers;
using Engine;
using platform;
using static platform.PurchaseFailureReason;

namespace cardGames.views.popups;

/// <summary>Explains why a purchase has failed, and offers another try or, from the third failure on, help.</summary>
public class PurchaseFailedPopup : PopupBase
{
    private const int PurchaseSubject = 5;
    private const double SecondsUntilNextTry = 1;

    private const string Canceled = "Purchase Canceled";
    private const string WentWrong = "Something Went Wrong";
    private const string Incomplete = "Your purchase is incomplete and\nyour account <b>wasn't charged</b>.\n\n";
    private const string CheckConnection = "Please check your <b>internet connection</b> and\n<b>payment method</b> in the device settings.\n\n";
    private const string NotCompleted = "This purchase cannot be completed.\nYour account <b>wasn't charged</b>.\n\n";
    private const string Restart = "Please <b>restart</b> the game to complete the process.\n\n";

    /// <summary>
    /// Buttons holds the nodes that this page shows; Init hides those that aren't in it.
    /// </summary>
    private sealed record Page(string Title, string Body, params Node[] Buttons);

    private PurchaseFailureReason? m_failReason;

    public Text m_title = null!;
    public Text m_body = null!;
    public Node m_supportBtn = null!;
    public Node m_helpBtn = null!;
    public Node m_okBtn = null!;
    public Node m_closeBtn = null!;
    public Node m_completePurchaseBtn = null!;
    public Node m_tryAgainBtn = null!;

    /// <summary>
    /// A null reason is allowed: it gets the general page, and "unknown" as its code in the support
    /// message.
    /// </summary>
    public void Init(PurchaseFailureReason? failReason, bool thirdAttempt)
    {
        m_failReason = failReason;
        var page = PageFor(failReason, thirdAttempt);
        m_title.Content = page.Title;
        m_body.Content = page.Body;
        // Each button is set on or off, so nothing is left over from the template or an earlier
        // Init. A new button must join this list, or no page can switch it.
        foreach (var button in new[] { m_supportBtn, m_helpBtn, m_okBtn, m_closeBtn, m_completePurchaseBtn, m_tryAgainBtn })
            button.Active = page.Buttons.Contains(button);
        // A cancelled purchase is logged only on the third attempt, other reasons and null at
        // once.
        if (failReason != UserCancelled || thirdAttempt)
            LoggerController.Instance.SendLogDataToServer($"FailedPurchase_{failReason}", "Failed purchase auto log from support button", LogLocal: true);
    }

    public override void CloseButtonClicked() => Leave();

    public void OkButtonClick() => Leave();

    public void PurchaseAgainClick()
    {
        // A second click while the popup closes would otherwise schedule a second purchase.
        if (IsClosing)
            return;
        Leave();
        // The wait outlasts this popup.
        var cashier = CashierController.Instance;
        cashier.Delay(SecondsUntilNextTry, cashier.BuyPackageAgain, Clock.Real);
    }

    public void SupportButtonMouseDown()
    {
        Leave();
        // The support message carries the number of the enum value, not its name.
        var code = ((int?)m_failReason)?.ToString() ?? "unknown";
        WebExternalController.Instance.OpenSupportPage(PurchaseSubject, $"Hello,\nI have encountered a purchase problem (failure reason: {code})");
    }

    public void HelpButtonMouseDown() => WebExternalController.Instance.OpenHelpPage(CardGamesLocalDataController.instance.SupportHomeUrl);

    /// <summary>
    /// The arms are tried from the top, so each guarded arm must stand before the general one for
    /// its reason. PurchasingUnavailable, for example, gives "try again" and "close" at first, but
    /// "support" and "OK" once thirdAttempt is true. An invalid signature and a pending payment
    /// offer no new try, whatever the attempt.
    /// </summary>
    private Page PageFor(PurchaseFailureReason? reason, bool thirdAttempt) => reason switch
    {
        UserCancelled when thirdAttempt => new(Canceled, Incomplete + "Try again or check out our Help page.", m_helpBtn, m_okBtn),
        UserCancelled => new(Canceled, Incomplete + "You can still complete your purchase!", m_closeBtn, m_completePurchaseBtn),
        SignatureInvalid => new("Something went wrong",
            $"We have encountered a problem with your purchase.\n{Restart}If the problem persists please contact support.", m_supportBtn, m_okBtn),
        PurchasingUnavailable when thirdAttempt => new(WentWrong, CheckConnection + "If this problem persists, please contact Support.", m_supportBtn, m_okBtn),
        PurchasingUnavailable => new(WentWrong, CheckConnection + "You can try again to complete your purchase.", m_tryAgainBtn, m_closeBtn),
        ExistingPurchasePending or DuplicateTransaction => new("Purchase Pending",
            $"Your purchase is <b>pending</b>.\n{Restart}If the problem persists, please contact support.", m_supportBtn, m_okBtn),
        _ when thirdAttempt => new(WentWrong, NotCompleted + "Please contact Support for assistance.", m_supportBtn, m_okBtn),
        _ => new(WentWrong, NotCompleted + "Please try again to complete your purchase.", m_tryAgainBtn, m_closeBtn),
    };
}
