using common;
using common.apple;
using common.utils;
using Engine;
using platform;
using rummy.controllers;

namespace cardGames.views.popups;

/// <summary>Offers a guest the account that was signed in on this device before.</summary>
public sealed class PlaftormsReconnectPopup : PopupBase
{
    private string platform = "";

    public Text nickname = null!;
    public MAvatarView _avatarView = null!;

    /// <summary>Stands in for the avatar of an account of which the device has kept nothing.</summary>
    public Node plainAvatar = null!;

    public List<Node> AppleObjects = [];
    public List<Node> GoogleObjects = [];
    public List<Node> FacebookObjects = [];
    public Node testButton = null!;

    private static LobbyController Lobby => LobbyController.Instance;

    /// <param name="provider">One of the <see cref="SignInProviders"/>. Any other text changes nothing.</param>
    public void SetPlatform(string provider)
    {
        if (provider is not (SignInProviders.Apple or SignInProviders.Google or SignInProviders.Facebook))
            return;
        platform = provider;
        AppleObjects.ForEach(piece => piece.Active = provider == SignInProviders.Apple);
        GoogleObjects.ForEach(piece => piece.Active = provider == SignInProviders.Google);
        FacebookObjects.ForEach(piece => piece.Active = provider == SignInProviders.Facebook);
        var avatar = SignInProviders.FindKeptLook(provider) is { } look ? MAvatarController.Instance.DeserializeAvatarData(look, isBot: false, level: 0) : null;
        plainAvatar.Active = avatar == null;
        _avatarView.Node.Active = avatar != null;
        _avatarView.SetAvatarModel(avatar);
        nickname.WriteName(avatar?.NickName);
        if (avatar == null && provider == SignInProviders.Google)
            InvokingUtils.InvokeNextFrame(CloseButtonClicked, this);
    }

    public override void CloseButtonClicked()
    {
        SignInProviders.SetAllLinked(false);
        Leave();
    }

    /// <summary>A good login removes this popup with all others; after a cancelled sign-in with Google it stays.</summary>
    public void ConnectClicked()
    {
        switch (platform)
        {
            case SignInProviders.Facebook:
                Lobby.FBLogin(_ => Leave());
                break;
            case SignInProviders.Google:
                Lobby.GoogleLogin(OnGoogleLogin, showWaitIndication: true);
                break;
            case SignInProviders.Apple:
                AppleController.Instance.SignInWithApple(SignInWithAppleFinished, signinRequest: true);
                break;
        }
    }

    /// <summary>Has the popup offered again at the next start.</summary>
    public void TestButton()
    {
        SignInProviders.SetAllLinked(true);
        Leave();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        testButton.Active = Platform.Current.IsTester;
    }

    private static void OnGoogleLogin(bool success)
    {
        if (success)
            Lobby.ContinueLogin();
    }

    private static void SignInWithAppleFinished(AppleData? appleData)
    {
        if (appleData == null)
        {
            CardGamesPopupManager.Instance.ShowAppleIsNotAvailable();
        }
        else if (appleData.SignedIn)
        {
            SignInProviders.RememberSignIn(SignInProviders.Apple);
            Lobby.LoginWithAppleData(appleData);
        }
    }
}
