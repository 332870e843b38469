using cardGames.controllers;
using common;
using common.models;
using Engine;
using rummy.controllers;

namespace cardGames.views.popups;

/// <summary>Takes a promotional code. The fourth wrong one locks the field until the popup is opened anew.</summary>
public abstract class RedeemCodePopup : PopupBase
{
    private const int MIN_CODE_LENGTH = 5;
    private const int MostFailures = 3;
    private const float DimmedText = .4f;
    private const string TOO_MANY_FAILED_ATTEMPTS = "Too many failed attempts,\nplease try again later";
    private const string INVALID_CODE = "Invalid code, please try again";

    private int redeemFails;
    private bool isClaiming;

    public Text m_status_text = null!;
    public TextField m_code_text = null!;
    public Button m_redeem_btn = null!;
    public Text m_redeem_button_text = null!;
    public Node? m_waiting_holder;

    /// <summary>Says where a friend's code is taken.</summary>
    public Node m_friendNote = null!;

    private bool CanRedeem => !isClaiming && redeemFails <= MostFailures && m_code_text.Text.Length >= MIN_CODE_LENGTH;

    public void Init()
    {
        m_code_text.Text = "";
        m_status_text.Content = "";
        m_friendNote.Active = SocialPopup.CanLookForRedeemCode();
        ShowRedeemButtonText(true);
        UpdateButton();
    }

    public override void OnEnterAnimDone()
    {
        base.OnEnterAnimDone();
        if (m_code_text.Reacts)
            m_code_text.Select();
    }

    public override void CloseButtonClicked() => Leave();

    public virtual void OnTextChanged(string value) => UpdateButton();

    public void OnRedeemClick()
    {
        if (!CanRedeem)
            return;
        isClaiming = true;
        UpdateButton();
        ShowRedeemButtonText(false);
        m_status_text.Content = "Validating code";
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.GeneralBonus, claimedDelegate: OnClaimComplete, token: m_code_text.Text, showErrorMessage: false, isRedeem: true,
            unanswered: CardGamesPopupManager.Instance.OfferAgain(this, Unlock));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_code_text.Changed += OnTextChanged;
        m_code_text.Submitted += _ => OnRedeemClick();
    }

    protected virtual void ErrorStatusText(string text) => m_status_text.Content = text;

    protected virtual void ShowRedeemButtonText(bool show)
    {
        m_redeem_button_text.Node.Active = show;
        m_waiting_holder?.Active = !show;
    }

    protected virtual void OpenBonusCollectPopup(BonusAwarded? award) =>
        CardGamesPopupManager.Instance.ShowGeneralBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndKeep, close_delegate: null, autoClose: true, award);

    private void UpdateButton()
    {
        m_redeem_btn.Reacts = CanRedeem;
        m_redeem_button_text.Opacity = CanRedeem ? 1 : DimmedText;
    }

    /// <summary>A player who has closed the popup meanwhile still sees what he has got.</summary>
    private void OnClaimComplete(bool success, BonusAwarded? award)
    {
        if (success)
        {
            PopupTiming.Instance.ShowAnswer(() => OpenBonusCollectPopup(award), askedFrom: this);
        }
        else if (this.IsAlive())
        {
            CountFailure();
        }
    }

    /// <summary>Nobody knows yet whether the code is wrong.</summary>
    private void Unlock()
    {
        isClaiming = false;
        m_status_text.Content = "";
        ShowRedeemButtonText(true);
        UpdateButton();
    }

    private void CountFailure()
    {
        isClaiming = false;
        var locks = ++redeemFails > MostFailures;
        m_code_text.Text = "";
        ShowRedeemButtonText(true);
        UpdateButton();
        ErrorStatusText(locks ? TOO_MANY_FAILED_ATTEMPTS : INVALID_CODE);
        if (locks)
        {
            m_code_text.Placeholder = "LOCKED!";
            m_code_text.Reacts = false;
        }
        else
        {
            m_code_text.Select();
        }
    }
}
