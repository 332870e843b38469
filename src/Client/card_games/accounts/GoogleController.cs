using cardGames;
using cardGames.models;
using Engine;
using platform;
using rummy.controllers;

namespace common.google;

/// <summary>The sign-in with Google: silently at the start, or in its window when the player asks.</summary>
public sealed class GoogleController : Component
{
    /// <summary>The preference that says that a silent sign-in is worth trying.</summary>
    public const string GoogleIdKey = "GoogleID";
    public const string FakeGoogleIdKey = "FakeGoogleID";

    private const int DefaultSilentTimeoutMs = 5000;

    private bool isWindowOpen;

    /// <summary>Logins whose silent sign-in ran out of time, and which go on when the window has closed.</summary>
    private Action? awaitingWindow;

    public static GoogleController Instance => Singles.Get<GoogleController>();

    public IGoogleSignIn Service { get; set; } = null!;

    public string WebClientID { get; private set; } = "";

    /// <summary>Gets the outcome of <see cref="SignIn"/>. Each caller sets it before the call.</summary>
    public Action<bool>? FinishedSignIn { get; set; }

    public Action? FinishedSignOut { get; set; }

    /// <summary>Null while nobody is signed in.</summary>
    public GoogleData? GoogleData { get; private set; }

    public bool SignedIn => GoogleData != null;

    /// <summary>Restores the sign-in of an earlier run. If Google doesn't answer in time, its window opens instead.</summary>
    /// <param name="InitDone">Is called once, whatever the outcome.</param>
    public void SilentLogin(Action InitDone)
    {
        Service.Configure(WebClientID);
        var hasEnded = false;
        var timeout = LocalDataController.instance.GetSettingAsInt("SignInSilentlyTimeout", DefaultSilentTimeoutMs);
        Service.SignInSilently(result =>
        {
            if (hasEnded)
                return;
            hasEnded = true;
            if (result.User != null)
            {
                LoggerController.Write("Google Silent Sign-in success");
                TakeUser(result.User);
            }
            else if (result.IsSignedOut)
            {
                // Another window has signed out. The login would be a guest's.
                GoogleData = null;
            }
            InitDone();
        });
        if (!hasEnded)
            Delay(timeout / 1000.0, GiveUp, Clock.Real);

        void GiveUp()
        {
            if (hasEnded)
                return;
            hasEnded = true;
            awaitingWindow += InitDone;
            SignIn();
        }
    }

    /// <summary>Opens Google's window; the outcome goes to <see cref="FinishedSignIn"/>.</summary>
    public void SignIn()
    {
        if (!isWindowOpen)
            OpenWindow();
        PopupManager.Instance.ShowWaitingIndication(LobbyController.Instance, false);
    }

    public void SignOut()
    {
        Service.SignOut();
        Forget(GoogleIdKey);
    }

    /// <summary>Lets a tester type an id in the place of signing in. For anybody else it fails.</summary>
    public void FakeSignIn()
    {
        PopupManager.Instance.ShowWaitingIndication(LobbyController.Instance, false);
        if (Platform.Current.IsTester)
            CardGamesPopupManager.Instance.ShowFakeGoogleConnect(OnFakeIdTyped);
        else
            Host.Raise(FinishedSignIn, false);
    }

    public void FakeSignOut() => Forget(FakeGoogleIdKey);

    protected override void OnCreated()
    {
        if (MultiAppManager.GetApp() == MultiAppManager.App.None)
            throw new ArgumentOutOfRangeException(nameof(MultiAppManager.App), MultiAppManager.AppModel?.DBParameter, "This brand has no Google client.");
        WebClientID = MultiAppManager.AppModel?.IDS.GoogleWebClientId ?? "";
        Singles.First(this);
    }

    private static void SaveLevelForTableUnlock()
    {
        if (ModelManager.Instance.GetUser() is { } user)
            CardGamesStateController.Instance.SaveCurrentLevelForTableUnlock(user.GetLevel());
    }

    private void OpenWindow()
    {
        isWindowOpen = true;
        try
        {
            Service.Configure(WebClientID);
            Service.SignIn(OnWindowClosed);
        }
        catch (Exception e) when (isWindowOpen)
        {
            LoggerController.Error("Google sign-in failed");
            LoggerController.Write(e.Message);
            Finish(success: false);
        }
    }

    private void OnWindowClosed(GoogleSignInResult result)
    {
        if (result.User is { } user)
        {
            LoggerController.Write("Google sign-in success");
            SaveLevelForTableUnlock();
            TakeUser(user);
            Host.Preferences.SetText(GoogleIdKey, user.UserId);
        }
        else
        {
            // A window that has opened for a slow silent sign-in may be closed by somebody who is signed in, and stays so.
            if (!SignedIn)
                Host.Preferences.Delete(GoogleIdKey);
            LoggerController.Error(result.Cancelled ? "Google sign-in canceled" : "Google sign-in exception: " + result.Error);
            Service.Reset();
        }
        Finish(success: result.User != null);
    }

    private void Finish(bool success)
    {
        var logins = awaitingWindow;
        awaitingWindow = null;
        isWindowOpen = false;
        Host.Raise(FinishedSignIn, success);
        Host.Raise(logins);
    }

    private void TakeUser(GoogleData user)
    {
        LoggerController.Secrets.Add(user.IdToken);
        LoggerController.Secrets.Add(user.AuthCode);
        GoogleData = user;
        LoggerController.Write("Google signed-in: " + user.DisplayName);
    }

    private void OnFakeIdTyped(string id)
    {
        PopupManager.Instance.ShowWaitingIndication(LobbyController.Instance, true);
        if (id != "")
        {
            Host.Preferences.SetText(FakeGoogleIdKey, id);
            GoogleData = new(id, "user.GivenName", "user.FamilyName", "user.DisplayName", "user.Email", "user.ImageUrl", "user.IdToken", "user.AuthCode");
            LoggerController.Write("Fake Google signed-in");
            SaveLevelForTableUnlock();
        }
        Host.Raise(FinishedSignIn, id != "");
    }

    private void Forget(string idKey)
    {
        GoogleData = null;
        Host.Preferences.Delete(idKey);
        Host.Raise(FinishedSignOut);
    }
}
