/*
 * Turns the clicks on the Facebook, Google and Apple buttons into logins and logouts, which end
 * later in callbacks. The Facebook callbacks and a successful Google login meet in
 * EndAccountChange, which updates the lobby's buttons and then closes the popup if it still
 * exists. Apple has its own end in SignInWithAppleFinished. Google and Apple share
 * m_loginProcessActive, so neither starts while a login is marked as running.
 */
using cardGames.views.popups;
using common;
using common.apple;
using common.apple.views;
using common.facebook;
using common.facebook.views;
using common.google;
using Engine;
using rummy.controllers;
using Velmora.Bits.Minigame;

namespace rummy.views.popups;

/// <summary>Changes the account through the lobby's login. What the device must remember of that is stored even if the popup is gone by then.</summary>
public sealed class RummySettingsPopup : SettingsPopup
{
    public Text GoogleText = null!;

    private static LobbyController Lobby => LobbyController.Instance;

    public override void FacebookButtonClicked()
    {
        PopupManager.Instance.ShowWaitingIndication(LobbyController.Instance, true);
        m_facebook_button.SetMode(FacebookButton.ButtonMode.Waiting);
        if (!FacebookController.Instance.IsLoggedIn())
        {
            Lobby.FBLogin(_ => EndAccountChange());
            return;
        }
        Lobby.FBLogOut(_ =>
        {
            // The minigame's active plan is dropped at logout, before the buttons are refreshed.
            MiniGameModel.Instance.ActivePlan = null;
            EndAccountChange();
        });
    }

    public override void GoogleButtonClicked()
    {
        // The button's mode chooses between logout and login; in other modes a click does nothing.
        if (m_google_button.currentMode == GoogleButton.ButtonMode.SignOut)
        {
            Lobby.GoogleLogOut(Leave);
        }
        else if (m_google_button.currentMode == GoogleButton.ButtonMode.Connect && !m_loginProcessActive)
        {
            m_loginProcessActive = true;
            Lobby.GoogleLogin(OnGoogleLogin, showWaitIndication: true);
        }
    }

    public override void AppleButtonClicked()
    {
        if (m_loginProcessActive)
            return;
        m_loginProcessActive = true;
        m_apple_button.SetMode(AppleButton.ButtonMode.Waiting);
        AppleController.Instance.SignInWithApple(SignInWithAppleFinished, signinRequest: true);
    }

    protected override void ShowDeleteAccountPopup() => RummyPopupManager.Instance.ShowDeleteAccountPopup(AddMode.ShowAndRemove);

    protected override void ShowAccounts()
    {
        base.ShowAccounts();
        // With no name, or an empty one, the text stays as the base left it.
        if (GoogleController.Instance.GoogleData?.DisplayName is { Length: > 0 } name)
            GoogleText.Content = name;
    }

    protected override void SignInWithAppleFinished(AppleData? appleData)
    {
        base.SignInWithAppleFinished(appleData);
        Lobby.SetSocialButtonsState();
        Leave();
    }

    protected override void ReLoginAfterAppleSignIn(AppleData appleData)
    {
        // A player who is logged in to Facebook keeps that login.
        if (appleData.SignedIn && !FacebookController.Instance.IsLoggedIn())
            Lobby.LoginWithAppleData(appleData);
    }

    private void OnGoogleLogin(bool success)
    {
        // Cleared before the result is looked at, so that a failed login can be tried again.
        m_loginProcessActive = false;
        if (!success)
            return;
        // Stored before EndAccountChange, which may stop early when the popup is gone.
        SignInProviders.RememberSignIn(SignInProviders.Google);
        EndAccountChange();
        Lobby.ContinueLogin();
    }

    private void EndAccountChange()
    {
        Lobby.SetSocialButtonsState();
        // The popup may have been closed while the login ran, and its own views can then no longer
        // be touched.
        if (!this.IsAlive())
            return;
        ShowAccounts();
        Leave();
    }
}
