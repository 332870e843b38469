using cardGames.comm;
using common;
using common.facebook;
using rummy.comm;
using rummy.controllers;

namespace Gallery.friends;

/// <summary>Signs a game without scenes in to the social network, where everybody has friends and gifts.</summary>
public static class SampleFriends
{
    /// <param name="account">The name in the sign-in window.</param>
    public static void SignIn(this TestGame game, string account)
    {
        var network = game.Do(() => FacebookController.Instance);
        game.Ask<bool>(done => network.InitFB(() => done(true), askForUserFriendsPermission: true));
        game.Do(() => network.Login(_ => { }));
        game.Press(account);
        game.World.RunUntil(() => game.Do(network.IsLoggedIn));
        game.Ask<bool>(done => network.GetUserDetails(done.Invoke));
        var login = game.Ask<LoginResult?>(answer => RummyCommManager.Instance.Login(
            new(game.Device, "", StateController.Instance.GetPlatformCode(), 1) { Facebook = network.UserFacebookData }, (_, result) => answer(result), () => answer(null)));
        game.Do(() => LoginStorage.Store(login ?? throw new InvalidOperationException($"The server refused the login of {account}.")));
    }
}
