/*
 * Hands the account session kept by LocalProvider to the game as Google user data. SignIn needs an
 * earlier Configure with a non-empty id, while SignInSilently runs without one. Both end in
 * Describe, which turns the outcome into a GoogleSignInResult.
 */
using common.google;
using common.utils;

namespace platform;

/// <summary>Google's sign-in as the local server plays it.</summary>
public sealed class LocalGoogleSignIn : LocalProvider, IGoogleSignIn
{
    private bool isConfigured;

    protected override string Name => "google";

    protected override string WindowTitle => "Sign in with Google";

    public void Configure(string webClientId) => isConfigured = webClientId != "";

    public void SignInSilently(Action<GoogleSignInResult> done) => Resume(result => done(Describe(result)));

    /// <exception cref="InvalidOperationException">There is no web client id.</exception>
    public void SignIn(Action<GoogleSignInResult> done)
    {
        if (!isConfigured)
            throw new InvalidOperationException("The sign-in needs a web client id. Add GoogleWebClientId to the application data.");
        // The empty list asks for no permissions; the account alone is wanted here.
        ShowWindow([], result => done(Describe(result)));
    }

    public void SignOut() => EndSession();

    public void Reset() => isConfigured = false;

    /// <summary>
    /// On success the result carries only a short text, so the user is read from Session, which
    /// OpenSession fills before it calls back.
    /// </summary>
    private GoogleSignInResult Describe(SocialResult result)
    {
        if (result.Cancelled || result.Error != "")
            return new(User: null, result.Cancelled, result.Error, result.IsSignedOut);
        return new(new GoogleData(
            UserId: Session.Text("id"),
            GivenName: Session.Text("firstName"),
            FamilyName: Session.Text("lastName"),
            DisplayName: Session.Text("name"),
            Email: Session.Text("email"),
            ImageUrl: "",
            IdToken: Session.Text("token"),
            AuthCode: ""));
    }
}
