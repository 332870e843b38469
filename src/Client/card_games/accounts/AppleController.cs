using Engine;

namespace common.apple;

/// <summary>The sign-in with Apple, which the login asks on every platform.</summary>
public abstract class AppleController : Component
{
    // The keys under which the state controller keeps what Apple tells only once.
    public const string AppleUserIdKey = "AppleUserId";
    public const string AppleUserGivenName = "AppleFirstName";
    public const string AppleUserFamilyName = "AppleFamily";
    public const string AppleUserIdEmail = "AppleUserEmail";

    public delegate void AppleSignInCallback(AppleData? appleData);

    public static AppleController Instance => Singles.Get<AppleController>();

    /// <summary>The result of the last sign-in; null until one has completed.</summary>
    public AppleData? AppleData { get; protected set; }

    /// <param name="signinRequest">True may show Apple's window; false is the quiet check at the start.</param>
    public abstract void SignInWithApple(AppleSignInCallback appleSignInCallback, bool signinRequest);

    /// <summary>Signs in anew, for the fresh tokens that deleting an account needs.</summary>
    public abstract void ForceLogin(AppleSignInCallback appleSignInCallback);

    protected override void OnCreated() => Singles.First(this);
}

/// <summary>For devices without Apple's service: it calls back at once, and nobody is signed in.</summary>
public sealed class AppleControllerEditor : AppleController
{
    public override void SignInWithApple(AppleSignInCallback appleSignInCallback, bool signinRequest)
    {
        AppleData = null;
        Host.Log.Info("Not an Apple device");
        appleSignInCallback(null);
    }

    public override void ForceLogin(AppleSignInCallback appleSignInCallback) => appleSignInCallback(new());
}
