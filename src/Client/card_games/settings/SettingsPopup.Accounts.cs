using cardGames.models;
using common;
using common.apple;
using common.apple.views;
using common.controllers;
using common.facebook;
using common.facebook.views;
using common.google;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views.popups;

public abstract partial class SettingsPopup
{
    private const string FACEBOOK_CONNECT_TEXT_MSG = "Sign in with Facebook";
    private const string FACEBOOK_CONNECT_BONUS_ENTITLED_TEXT_MSG = "Sign in with Facebook\n& get <color=#e9c063>{0}</color> free coins!";

    public FacebookButton m_facebook_button = null!;
    public GoogleButton m_google_button = null!;
    public AppleButton m_apple_button = null!;
    public Text m_facebook_text = null!;

    /// <summary>This platform has neither service, so both rows are always hidden.</summary>
    public Node m_apple_row = null!;

    /// <inheritdoc cref="m_apple_row"/>
    public Node m_game_center_row = null!;

    public Button m_game_center_button = null!;
    public Node m_game_center_loading_indication = null!;
    public Text m_game_center_player_text = null!;

    /// <summary>The account can't be changed from here. Always true at a table.</summary>
    public bool Disable_fb_connect_button { get; set; }

    /// <summary>True while a sign-in with Apple or Google that began here is running.</summary>
    protected bool m_loginProcessActive { get; set; }

    public abstract void FacebookButtonClicked();

    public abstract void GoogleButtonClicked();

    public abstract void AppleButtonClicked();

    public void Button_GameCenterClicked()
    {
        var center = GameCentersManager.instance;
        if (center.IsLoggedIn())
        {
            center.Logout();
            ShowGameCenter("Sign In", "Google Play Games");
            return;
        }
        ShowGameCenterWaiting(true);
        LoggerController.Write("SETTINGS POPUP Trying to login to Game Center...");
        center.Login(success =>
        {
            if (!this.IsAlive())
                return;
            State.StoreUserIntValue("GC_Login", 1, incremental: false);
            ShowGameCenterWaiting(false);
            if (success)
                ShowGameCenter(SignInButton.SIGN_OUT_TEXT, center.UserName);
        });
    }

    /// <param name="appleData">Null on a device without Apple's service.</param>
    protected virtual void SignInWithAppleFinished(AppleData? appleData)
    {
        m_loginProcessActive = false;
        if (appleData == null)
        {
            CardGamesPopupManager.Instance.ShowAppleIsNotAvailable();
            return;
        }
        m_apple_button.SetMode(appleData.SignedIn ? AppleButton.ButtonMode.Connected : AppleButton.ButtonMode.Connect);
        if (appleData.SignedIn)
            SignInProviders.RememberSignIn(SignInProviders.Apple);
        else
            SignInProviders.RememberSignOut();
        EnableAccountButtons();
        m_apple_row.Active = false;
        ReLoginAfterAppleSignIn(appleData);
    }

    protected abstract void ReLoginAfterAppleSignIn(AppleData appleData);

    protected virtual void ShowAccounts()
    {
        var facebook = FacebookController.Instance;
        if (facebook.IsLoggedIn())
        {
            m_facebook_button.SetMode(FacebookButton.ButtonMode.SignOut);
            m_facebook_text.Literal = true;
            m_facebook_text.Content = facebook.UserFacebookData is { } profile ? FormatUtils.FormatFacebookName(profile) : "";
        }
        else
        {
            OfferFacebook();
        }
        m_google_button.SetMode(GoogleController.Instance.SignedIn ? GoogleButton.ButtonMode.SignOut : GoogleButton.ButtonMode.Connect);
        EnableAccountButtons();
    }

    private void OfferFacebook()
    {
        var promised = ModelManager.Instance.FindBonus(Bonus.BonusTypes.FacebookConnect, subType: 0) is { IsEntitled: false } bonus ? bonus : null;
        m_facebook_button.SetMode(FacebookButton.ButtonMode.Connect, showGift: promised != null);
        m_facebook_text.Literal = false;
        m_facebook_text.Content = promised == null
            ? FACEBOOK_CONNECT_TEXT_MSG
            : string.Format(FACEBOOK_CONNECT_BONUS_ENTITLED_TEXT_MSG, FormatUtils.FormatBalance(promised.IMSGoodsListValue.CoinsValue));
    }

    /// <summary>A guest may choose any account. Whoever is signed in can only connect Facebook too, which other screens offer him, and sign out.</summary>
    private void EnableAccountButtons()
    {
        m_facebook_button.Interactable = !Disable_fb_connect_button;
        m_google_button.Interactable = Allows(SignInProviders.Google);
        m_apple_button.Interactable = Allows(SignInProviders.Apple);
        m_game_center_button.Reacts = !Disable_fb_connect_button;

        bool Allows(string account) => !Disable_fb_connect_button && (SignInProviders.IsSignedIn(account) || !SignInProviders.IsAnySignedIn);
    }

    private void ShowGameCenter(string caption, string player)
    {
        m_game_center_button.Caption = caption;
        m_game_center_player_text.Content = player;
    }

    private void ShowGameCenterWaiting(bool isWaiting)
    {
        m_game_center_loading_indication.Active = isWaiting;
        m_game_center_button.Label!.Node.Active = !isWaiting;
    }
}
