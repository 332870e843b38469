using common.apple;
using Engine;

namespace cardGames;

/// <summary>An account elsewhere with which the player can sign in.</summary>
public abstract class SignInController<T> : Component where T : SignInController<T>
{
    public static T? Instance => Singles.Find<T>();

    public bool IsLoggedIn { get; set; }

    protected override void OnCreated() => Singles.First((T)this);
}

public sealed class FacebookController : SignInController<FacebookController>;

public sealed class AppleController : SignInController<AppleController>
{
    /// <summary>The last sign-in. This platform has none.</summary>
    public AppleData? AppleData { get; }

    public void ForceLogin(Action<AppleData> callback) => callback(new());
}

public sealed class GoogleController : SignInController<GoogleController>;
