/*
 * Shows the player a title and text chosen by account status, with a way to reach support. The
 * caller sets AccountStatus before Show, which reads it once to fill in the texts and to switch
 * the close button. That button's state then decides whether CloseButtonClicked may leave, so a
 * ban from login keeps the popup open.
 */
using common;
using Engine;
using Status = common.models.CommonUser.AccountStatus;

namespace cardGames.views.popups;

/// <summary>Explains a restriction of the player's account. A ban from logging in can't be closed.</summary>
public sealed class BanUserPopup : PopupBase
{
    private const string Notice = "IMPORTANT NOTICE!";
    private const string MoreInformation = "\nFor more information please contact Support.";
    private const string FurtherDetails = "\nYou can contact our support for further details.";

    /// <summary>
    /// Active has no entry on purpose of the look-up in Show, which leaves the text fields alone
    /// for a status missing here. A new status needs an entry only if the template's wording
    /// doesn't fit it.
    /// </summary>
    private static readonly Dictionary<Status, (string Title, string Text)> texts = new()
    {
        [Status.BanFromLogin] = ("Failed to connect", "Your account has been suspended due to a violation of our terms of service." + MoreInformation),
        [Status.BanFromPurchase] = ("Purchase Error", "Your account is prohibited from conducting any further purchases." + MoreInformation),
        [Status.WarnBeforeBan] = (Notice,
            "Our system detected a refund request from your account. Since this is an uncommon event, your future transactions will be monitored.\n" +
            "Your experience is important to us, therefore we kindly request that you contact our support team to clarify the matter."),
        [Status.BanFromVideo] = (Notice,
            "Sorry, we were unable to let you in.\n" +
            "Your recent behavior in Video Tables was reported multiple times for being not in line with our guidelines for this feature." + FurtherDetails),
        [Status.BanFromVideoAndPurchase] = (Notice,
            "Sorry, we were unable to let you purchase or play video tables.\n" +
            "Your recent behavior was reported multiple times for being not in line with our guidelines." + FurtherDetails),
    };

    /// <summary>
    /// These three fields start as null in spite of their types and must be assigned before Show,
    /// which uses them without a check.
    /// </summary>
    public Node m_close_btn = null!;
    public Text m_title_text = null!;
    public Text m_desc_text = null!;

    /// <summary>A status without texts of its own shows those of the template.</summary>
    public Status AccountStatus { get; set; } = Status.Active;

    public override int Depth => Depths.Notice;

    public override void Show(PopupManager manager)
    {
        // On a miss nothing is written, so the fields keep whatever they held before.
        if (texts.TryGetValue(AccountStatus, out var own))
        {
            m_title_text.Content = own.Title;
            m_desc_text.Content = own.Text;
        }
        // Set on both outcomes, so showing the same popup again with a milder status brings the
        // button back.
        m_close_btn.Active = AccountStatus != Status.BanFromLogin;
        base.Show(manager);
    }

    public void ContactSupportClicked() => WebExternalController.Instance.OpenSupportPage();

    /// <summary>
    /// Checks the button's state rather than the status, so a call that doesn't come from the
    /// button is also ignored while it is hidden.
    /// </summary>
    public override void CloseButtonClicked()
    {
        if (m_close_btn.Active)
            Leave();
    }
}
