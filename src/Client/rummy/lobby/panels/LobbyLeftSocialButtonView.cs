/*
 * Shows the lobby's sign-in buttons and hands their presses to LobbyController, which does the
 * login. The view registers itself when created, so that Instance can find it, and from its start
 * to its end it listens for a found opponent to lower its particles.
 */
using common;
using Engine;
using platform;
using rummy.controllers;

namespace rummy.views;

/// <summary>The lobby's sign-in buttons.</summary>
[Element]
public sealed class LobbyLeftSocialButtonView : Component
{
    private static readonly string[] appleDevices = ["iPhone", "iPad", "macOS", "AppleTV"];

    public Node SocialButtons = null!;

    /// <summary>The third button, which only Apple's own devices have.</summary>
    public Node appleButton = null!;

    /// <summary>Null while the lobby scene is not loaded.</summary>
    public static LobbyLeftSocialButtonView? Instance => Singles.Find<LobbyLeftSocialButtonView>();

    /// <summary>
    /// The Apple button follows the device alone, not isActive. The model is matched by its
    /// beginning, with case: "iPhone14,2" passes, "iphone" doesn't.
    /// </summary>
    public void SetSocialButtonsState(bool isActive)
    {
        SocialButtons.Active = isActive;
        appleButton.Active = appleDevices.Any(device => Platform.Current.DeviceModel.StartsWith(device, StringComparison.Ordinal));
    }

    public void FacebookLoginClicked() => LobbyController.Instance.FacebookLogin(LoginCallback: null, showWaitIndication: true);

    public void AppleLoginClicked() => LobbyController.Instance.AppleLogin(LoginCallback: null, showWaitIndication: true);

    public void GoogleLoginClicked() => LobbyController.Instance.GoogleLogin(AfterGoogleLogin, showWaitIndication: true);

    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted()
    {
        // Kept in a local so that the handler is removed from the same object it was added to.
        var lobby = LobbyController.Instance;
        lobby.OnOpponentFoundHideParticles += LowerParticlesSortingLayers;
        AtEnd(() => lobby.OnOpponentFoundHideParticles -= LowerParticlesSortingLayers);
    }

    /// <summary>
    /// A failed login ends here without any further step.
    /// </summary>
    private static void AfterGoogleLogin(bool success)
    {
        if (success)
            LobbyController.Instance.ContinueLogin();
    }

    private void LowerParticlesSortingLayers() => ViewUtils.LowerParticles(Node);
}
