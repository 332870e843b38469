using common.google;

namespace platform;

/// <summary>Google's sign-in service. Every callback runs once, on the main thread, and may run within the call.</summary>
public interface IGoogleSignIn
{
    /// <summary>Asks for an id token that is made out to this client.</summary>
    void Configure(string webClientId);

    /// <summary>Restores the sign-in of an earlier run, without a window.</summary>
    void SignInSilently(Action<GoogleSignInResult> done);

    void SignIn(Action<GoogleSignInResult> done);

    void SignOut();

    /// <summary>Forgets the configuration after a sign-in that went wrong.</summary>
    void Reset();
}

/// <param name="User">Null unless the sign-in succeeded.</param>
/// <param name="Error">A status code and a message.</param>
/// <param name="IsSignedOut">Google says that nobody is signed in. After other failures a sign-in may still hold.</param>
public sealed record GoogleSignInResult(GoogleData? User, bool Cancelled = false, string Error = "", bool IsSignedOut = false);
