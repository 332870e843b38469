/*
 * Sends the social popup's Facebook login through the LobbyController, passing on the callback.
 */
using cardGames.views.popups;
using rummy.controllers;

namespace rummy.views.popups;

public sealed class RummySocialPopup : SocialPopup
{
    protected override void HandleClickConnectToFacebook(Action<bool> done) => LobbyController.Instance.FBLogin(done);
}
