using Velmora.Bits;

namespace common.controllers;

/// <summary>The sign-in to the platform's game center.</summary>
public sealed class GameCentersManager : SingletonBehaviour<GameCentersManager>
{
    public string UserName => NotBuilt.YetReturns("");

    public bool IsLoggedIn() => NotBuilt.YetReturns(false);

    public void Login(Action<bool> login_done) => login_done(NotBuilt.YetReturns(false));

    public void Logout() => NotBuilt.Yet();
}
