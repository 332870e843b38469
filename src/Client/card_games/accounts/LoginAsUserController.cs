using Engine;

namespace common;

/// <summary>Lets support see the game as another player does.</summary>
public sealed class LoginAsUserController : Component
{
    public static LoginAsUserController Instance => Singles.Get<LoginAsUserController>();

    public bool IsLoggedInWithOtherUserToFacebook() => NotBuilt.YetReturns(false);

    public string GetFacebookId() => NotBuilt.YetReturns("");

    protected override void OnCreated() => Singles.First(this);
}
