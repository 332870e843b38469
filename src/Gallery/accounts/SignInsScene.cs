/*
 * Puts the Facebook, Google and Apple sign-in buttons on one page and wires them to their
 * controllers, with a status text that tells the outcome. Facebook and Google each have a local
 * Show that reads the controller's state and sets button and status from it, so that every outcome
 * ends in the same place. The steps then click through a cancelled and a completed Facebook login
 * and a Google one.
 */
using cardGames.views;
using common.apple;
using common.apple.views;
using common.facebook;
using common.facebook.views;
using common.google;
using common.models;
using Engine;
using platform;

namespace Gallery.accounts;

/// <summary>The three sign-in buttons with their real controllers, against the local server's sample accounts.</summary>
public sealed class SignInsScene : GalleryScene
{
    public override string Player => "newcomer";

    public override void Build(Stage stage)
    {
        var page = stage.Open("SignInDesk");
        var status = page.Find("Status")!.Get<Text>()!;
        WireFacebook(page.GetBelow<FacebookButton>()!, page.GetBelow<MAvatarView>()!, status);
        WireGoogle(page.GetBelow<GoogleButton>()!, status);
        page.GetBelow<AppleButton>()!.Node.Get<Button>()!.Clicked += () =>
            AppleController.Instance.SignInWithApple(_ => status.Content = "This is no Apple device.", signinRequest: true);
        stage.Click("Facebook");
        stage.Step("Cancel", () => stage.Host.Root.GetBelow<SignInWindow>()?.Cancel());
        // The button toggles: this click starts a login only while nobody is signed in, and would
        // sign out otherwise.
        stage.Click("Facebook", "Facebook again");
        stage.Step("Choose Anouk", () => stage.Host.FindButton("Anouk Verhoef")?.Click());
        stage.Click("Google");
        stage.Step("Choose Tobias", () => stage.Host.FindButton("Tobias Lindqvist")?.Click());
    }

    private static void WireFacebook(FacebookButton button, MAvatarView face, Text status)
    {
        var facebook = FacebookController.Instance;
        facebook.InitFB(Show, askForUserFriendsPermission: true);
        button.Node.Get<Button>()!.Clicked += () =>
        {
            if (facebook.IsLoggedIn())
            {
                facebook.Logout();
                Show();
                return;
            }
            // Set before Login, so that an answer that comes at once isn't covered by Waiting
            // again.
            button.SetMode(FacebookButton.ButtonMode.Waiting);
            facebook.Login(OnLogin);
        };

        void OnLogin(bool success)
        {
            // The details are fetched first, because Show goes by the profile and not by the
            // login. A failed login goes straight to Show, which takes the button out of Waiting.
            if (success)
                facebook.GetUserDetails(_ => Show());
            else
                Show();
        }

        void Show()
        {
            // Without a profile the avatar gets a null user id, which clears the face of someone
            // who has signed out.
            var profile = facebook.UserFacebookData;
            button.SetMode(profile == null ? FacebookButton.ButtonMode.Connect : FacebookButton.ButtonMode.SignOut, showGift: true);
            face.SetAvatarModel(new(MAvatarModel.MAvatarMode.Facebook, profile?.user_id));
            status.Content = profile == null ? "Not signed in to Facebook." : $"Facebook: {profile.FullName}";
        }
    }

    private static void WireGoogle(GoogleButton button, Text status)
    {
        var google = GoogleController.Instance;
        // Assigned, not added, so the handlers of an earlier run of the scene are replaced. The
        // result is ignored, as Show asks the controller.
        google.FinishedSignIn = _ => Show();
        google.FinishedSignOut = Show;
        button.Node.Get<Button>()!.Clicked += () =>
        {
            // Covers signing in and signing out; the button leaves Waiting when one of the two
            // handlers calls Show.
            button.SetMode(GoogleButton.ButtonMode.Waiting);
            if (google.SignedIn)
                google.SignOut();
            else
                google.SignIn();
        };

        void Show()
        {
            button.SetMode(google.SignedIn ? GoogleButton.ButtonMode.SignOut : GoogleButton.ButtonMode.Connect);
            status.Content = google.GoogleData is { } user ? $"Google: {user.DisplayName}" : "Not signed in to Google.";
        }
    }
}
