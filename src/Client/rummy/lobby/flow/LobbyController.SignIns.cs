using cardGames;
using cardGames.collectibles.controllers;
using cardGames.controllers;
using common;
using common.apple;
using common.facebook;
using common.facebook.models;
using common.google;
using Engine;

namespace rummy.controllers;

/// <summary>The sign-ins that the welcome overlay, the lobby and the settings offer.</summary>
public sealed partial class LobbyController
{
    private Action<bool>? m_facebook_login_callback;

    /// <summary>The provider whose account the player is asked to connect again after the login; empty for none.</summary>
    private string disconnectedPlatform = "";

    private static FacebookController Facebook => FacebookController.Instance;

    private static GoogleController Google => GoogleController.Instance;

    public bool IsConnectedToAnyPlatform() => SignInProviders.IsAnySignedIn;

    /// <summary>Like <see cref="FBLogin"/>, and remembers the provider.</summary>
    public void FacebookLogin(Action<bool>? LoginCallback, bool showWaitIndication)
    {
        Popups.ShowWaitingIndication(this, showWaitIndication);
        FBLogin(success =>
        {
            if (success)
                GameController.Instance.ForceReconnect();
            FinishSignIn(SignInProviders.Facebook, success);
            LoginCallback?.Invoke(success);
        });
    }

    public void AppleLogin(Action<bool>? LoginCallback, bool showWaitIndication)
    {
        Popups.ShowWaitingIndication(this, showWaitIndication);
        var logIn = InThisChain<AppleData?>(LoginWithAppleData);
        AppleController.Instance.SignInWithApple(apple =>
        {
            var success = apple is { SignedIn: true };
            if (success)
                logIn(apple);
            FinishSignIn(SignInProviders.Apple, success);
            LoginCallback?.Invoke(success);
        }, signinRequest: true);
    }

    /// <summary>Sends no login: after a success the caller goes on with <see cref="ContinueLogin"/>.</summary>
    public void GoogleLogin(Action<bool>? LoginCallback, bool showWaitIndication)
    {
        Popups.ShowWaitingIndication(this, showWaitIndication);
        var own = chain;
        Google.FinishedSignIn = success =>
        {
            // The window that follows a silent sign-in reports here too, and must not reach this caller again.
            Google.FinishedSignIn = null;
            Host.Raise(LoginCallback, success && own == chain);
            FinishSignIn(SignInProviders.Google, success);
            // As after a sign-in with Facebook.
            if (success && own != chain)
                LoginAfterSessionTimeoutFromGameScene();
        };
        Google.SignIn();
    }

    /// <summary>Signs in to the social network and logs in anew with that account.</summary>
    public void FBLogin(Action<bool>? callback)
    {
        if (Facebook.IsLoggedIn())
        {
            callback?.Invoke(true);
            return;
        }
        if (SignInProviders.IsSupportLooking)
        {
            callback?.Invoke(false);
            return;
        }
        LoggerController.Write("Logging in to facebook");
        m_facebook_login_callback += callback;
        var own = chain;
        Facebook.Login(success =>
        {
            if (own == chain)
                OnFacebookWindowClosed(success);
            // A login that has begun while the window was open doesn't know of this account.
            else if (success)
                LoginAfterSessionTimeoutFromGameScene();
        });
    }

    /// <summary>Signs out of the social network and logs in anew without that account.</summary>
    public void FBLogOut(Action<bool>? logoutCallback)
    {
        SocialController.Instance.StopAppRequestCheck();
        Facebook.Logout();
        // At once, because the program may end before the login has.
        SignInProviders.RememberSignOut();
        m_facebook_login_callback += logoutCallback;

        // Before the login, which installs the guest's own deck.
        DeckController.Instance.RefreshDeckOnSessionTimout();
        SendLogin(DescribeLogin(AppleController.Instance.AppleData), finish: () =>
        {
            TellFacebookCaller(true);
            Store.ActiveTopical = null;
            ReloadAlbums();
            Footer?.RefreshAllButtons();
            Header?.RefreshStoreButton(forceOn: false);
        });
    }

    /// <summary>Signs out of Google and logs in anew without that account.</summary>
    public void GoogleLogOut(Action? signedOut)
    {
        Google.FinishedSignOut = () =>
        {
            Google.FinishedSignOut = null;
            SignInProviders.RememberSignOut();
            SetSocialButtonsState();
            ContinueLogin();
            Host.Raise(signedOut);
        };
        Google.SignOut();
        Store.ActiveTopical = null;
        Footer?.RefreshAllButtons();
        Header?.RefreshStoreButton(forceOn: true);
    }

    private static void RequestFriends()
    {
        var friends = SocialController.Instance;
        if (SignInProviders.IsSupportLooking)
        {
            // They are support's own. Invitations and gifts from them must not be counted for the player that it looks at.
            friends.StopAppRequestCheck();
            return;
        }
        friends.RequestFacebookSocialData();
        friends.StartAppRequestCheck();
    }

    private static void ReloadAlbums()
    {
        CardGamesCollectiblesController.Instance.Basecontroller.ClearAllAlbumsData();
        CardGamesCollectiblesController.Instance.OnLobbyShown();
    }

    private void NoteLostAccount() => disconnectedPlatform = SignInProviders.FindLostAccount() ?? "";

    private void FinishSignIn(string provider, bool success)
    {
        if (!success)
        {
            Popups.ShowWaitingIndication(this, false);
            return;
        }
        SignInProviders.RememberSignIn(provider);
        SetSocialButtonsState();
        Header?.ShowSignedInIndicatorState();
    }

    private void OnFacebookWindowClosed(bool success)
    {
        if (!success)
        {
            Popups.ShowWaitingIndication(this, false);
            TellFacebookCaller(false);
            return;
        }
        if (Player != null)
            CardGamesStateController.Instance.SaveCurrentLevelForTableUnlock(Player.GetLevel());
        FetchProfile();
        ReloadAlbums();
    }

    /// <summary>The login follows, and that may take a while.</summary>
    private void FetchProfile()
    {
        CoverLobby();
        Facebook.GetUserDetails(InThisChain<bool>(UserDetailsCallback).Invoke);
    }

    private void UserDetailsCallback(bool success)
    {
        if (!success)
        {
            LoggerController.Error("Cannot get FB user details from Facebook");
            Facebook.Logout();
            NoteLostAccount();
        }
        LoginWithFBData(success ? Facebook.UserFacebookData : null);
    }

    private void LoginWithFBData(FacebookData? facebook_data)
    {
        var logIn = InThisChain<AppleData?>(apple => SendLogin(DescribeLogin(apple), finish: () =>
        {
            // The caller may have been given false already, if the login needed a second try.
            if (facebook_data != null)
                SignInProviders.RememberSignIn(SignInProviders.Facebook);
            // Without the profile the player has come in as a guest, which is no successful sign-in.
            TellFacebookCaller(facebook_data != null);
            ReloadAlbums();
        }));
        AppleController.Instance.SignInWithApple(logIn.Invoke, signinRequest: false);
    }

    private void TellFacebookCaller(bool success)
    {
        var caller = m_facebook_login_callback;
        m_facebook_login_callback = null;
        Host.Raise(caller, success);
    }
}
