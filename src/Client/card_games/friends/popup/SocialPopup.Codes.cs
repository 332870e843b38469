using cardGames.controllers;
using common;
using common.comm;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.views.popups;

// The player's own code, and the field for that of a friend.
public abstract partial class SocialPopup
{
    private const string INVALID_REDEEM_CODE_MSG = "Invalid redeem code.\nPlease check that the code is correct.";
    private const string WRONG_USAGE_OF_REFERAL_CODE_MSG = "Share this code with your friends\nto get the bonus";
    private const int CodeLength = 6;

    private static readonly PerHost<bool> claimedThisSession = new();

    private string referralCode = "";
    private string lastValidRedeemText = "";
    private string? limitFormat;
    private bool isClaiming;

    /// <summary>True for the player's own code, false for that of a friend; null before the first choice.</summary>
    private bool? currect_refer;

    public Node m_invite_refer_object = null!;
    public Node m_invite_redeem_object = null!;
    public Node m_invite_subtabs_box = null!;
    public Button m_invite_refer_button = null!;
    public Button m_invite_redeem_button = null!;

    public SelectionDisplayHolder m_referBonusEnabledSelectionDisplayHolder = null!;
    public SelectionDisplayHolder m_referBonusDisabledSelectionDisplayHolder = null!;

    /// <summary>Its own text is a format: 0 stands for the number of friends for whom the server pays.</summary>
    public Text m_referBonusEnabledSubtext2 = null!;

    public Text m_referralCodeTextbox = null!;
    public Node m_referCopyBox = null!;

    public Text m_redeemBodyText = null!;
    public TextField m_redeemInputField = null!;
    public Button m_redeemButton = null!;
    public Node m_redeemErrorTextLine = null!;
    public Node m_redeemCodeErrorBox = null!;
    public Text m_redeemCodeErrorText = null!;

    /// <summary>A friend's code has been claimed since the program started.</summary>
    public static bool redeemClaimedThisSession { get => claimedThisSession.Value; set => claimedThisSession.Value = value; }

    private static bool HasInviteBonus => Store.FindBonus(Bonus.BonusTypes.Invite, subType: 0) != null;

    /// <summary>A friend's code pays a new player once.</summary>
    public static bool CanLookForRedeemCode() =>
        !redeemClaimedThisSession
        && Store.FindBonus(Bonus.BonusTypes.Redeem, subType: 0) is { IsEntitled: true }
        && Store.GetUser()!.GetLevel() < LocalDataController.instance.GetSettingAsInt("MaxInviteRedeemLevel", 20);

    /// <param name="code">In lower case.</param>
    /// <param name="unanswered">Runs in place of the other if no answer has come.</param>
    public static void ClaimRedeemBonus(string code, Action<bool, BonusAwarded?> completed, Action<NoAnswer>? unanswered = null) =>
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Redeem, claimedDelegate: completed.Invoke, showErrorMessage: false, referralToken: code, unanswered: unanswered);

    /// <summary>Chooses between the player's own code and the field for a friend's.</summary>
    public void SelectSubtab(bool refer)
    {
        if (currect_refer == !refer)
            Sounds.TabsSFX();
        currect_refer = refer;
        m_redeemInputField.Text = "";
        m_redeemCodeErrorBox.Active = false;
        ShowAsChosen(m_invite_refer_button, refer);
        ShowAsChosen(m_invite_redeem_button, !refer);
        PickInvitePanelBackground(!refer || HasInviteBonus);
        m_invite_refer_object.Active = refer;
        m_invite_redeem_object.Active = !refer;
    }

    public void CopyReferralCodeToClipboard()
    {
        Sounds.TabsSFX();
        Host.Input.Clipboard.Text = m_referralCodeTextbox.Content;
        m_referCopyBox.Active = true;
    }

    /// <summary>Only letters stay in the field.</summary>
    public void OnRedeemInputFieldValueChanged(string text)
    {
        var isValid = text.All(char.IsAsciiLetter);
        if (isValid)
            lastValidRedeemText = text;
        else
            m_redeemInputField.Text = lastValidRedeemText;
        // Whoever writes on has read what was wrong with the last code.
        m_redeemCodeErrorBox.Active = false;
        // Putting the old text back has come through here too.
        m_redeemErrorTextLine.Active = !isValid;
        var isComplete = m_redeemInputField.Text.Length == CodeLength;
        m_redeemButton.Reacts = isComplete;
        // There is nothing more to write.
        m_redeemInputField.Entry.CaretColor = isComplete ? SkiaSharp.SKColorF.Empty : null;
    }

    public void RedeemCodeEntered()
    {
        if (isClaiming)
            return;
        var code = m_redeemInputField.Text;
        if (code.Length != CodeLength)
            RedeemCodeEnteredIsInvalid(INVALID_REDEEM_CODE_MSG);
        else if (code.Equals(referralCode, StringComparison.OrdinalIgnoreCase))
            RedeemCodeEnteredIsInvalid(WRONG_USAGE_OF_REFERAL_CODE_MSG);
        else
            ClaimTyped(code);
    }

    public void Button_RedeemErrorBoxClicked()
    {
        m_redeemCodeErrorBox.Active = false;
        m_redeemInputField.Select();
    }

    private void ClaimTyped(string code)
    {
        isClaiming = true;
        m_redeemButton.Reacts = false;
        ClaimRedeemBonus(code.ToLowerInvariant(), AfterClaimRedeem, CardGamesPopupManager.Instance.OfferAgain(this, Unlock));
    }

    private void Unlock()
    {
        isClaiming = false;
        m_redeemButton.Reacts = true;
    }

    private void InitCodes()
    {
        var canRedeem = CanLookForRedeemCode();
        m_invite_subtabs_box.Active = canRedeem;
        if (canRedeem)
        {
            var prize = Store.FindBonus(Bonus.BonusTypes.Redeem, subType: 0)!.IMSGoodsListValue.CoinsValue;
            m_redeemBodyText.Content = $"GET <sprite=1>{FormatUtils.FormatPrice(prize)} FREE COINS";
        }
        else
        {
            m_referBonusEnabledSelectionDisplayHolder.MoveTextUp();
            m_referBonusDisabledSelectionDisplayHolder.MoveTextUp();
        }
        limitFormat ??= m_referBonusEnabledSubtext2.Content;
        m_referBonusEnabledSubtext2.Content = string.Format(limitFormat, LocalDataController.instance.GetSetting("MaxInvite", "5"));
        m_referBonusEnabledSelectionDisplayHolder.Node.Active = HasInviteBonus;
        m_referBonusDisabledSelectionDisplayHolder.Node.Active = !HasInviteBonus;
        referralCode = Store.GetUser()!.GetReferralCode() ?? "";
        if (referralCode != "")
            m_referralCodeTextbox.Content = referralCode;
    }

    /// <summary>The reward is shown even if the player has closed this popup meanwhile.</summary>
    private void AfterClaimRedeem(bool success, BonusAwarded? award)
    {
        isClaiming = false;
        if (success)
        {
            redeemClaimedThisSession = true;
            if (award?.GoodsList == null)
                return;
            if (this.IsAlive())
                Leave();
            PopupTiming.Instance.ShowAnswer(() => CardGamesPopupManager.Instance.ShowReferRedeemBonusPopup(
                Bonus.BonusTypes.Redeem, AddMode.DontShowIfPopupShown, close_delegate: null, hasExitButton: true, android_link_invitee: false));
        }
        else if (this.IsAlive())
        {
            RedeemCodeEnteredIsInvalid(INVALID_REDEEM_CODE_MSG);
        }
    }

    private void RedeemCodeEnteredIsInvalid(string message)
    {
        m_redeemButton.Reacts = false;
        m_redeemCodeErrorText.Content = message;
        m_redeemCodeErrorBox.Active = true;
    }
}
