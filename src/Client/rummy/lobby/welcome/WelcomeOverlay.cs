using System.Collections;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views.overlays;

/// <summary>Covers the screen during a login. It shows the bar, and at a first start the ways to sign in.</summary>
public sealed class WelcomeOverlay : OverlayBase
{
    /// <summary>The loader scene has filled this much.</summary>
    private const float ProgressAtStart = .5f;

    /// <summary>In real time.</summary>
    private const double LongestWaitForPictures = 1;

    private Action? m_onLoaderDone;
    private Engine.Timer? countdown;
    private int secondsLeft;

    /// <summary>From the tap on a way in until it has failed. The countdown must not start a second login meanwhile.</summary>
    private bool isAlreadySignedIn;

    /// <summary>The login has ended, and the lobby is to be seen next.</summary>
    public bool LeadsToLobby { get; set; }

    public LoaderProgressBar m_loader = null!;
    public Picture m_bgImage = null!;
    public Node DefaultLogo = null!;
    public Group LoaderProgressCanvas = null!;
    public Node SignInContainer = null!;
    public Node AppleButton = null!;
    public Text Countdown = null!;

    /// <summary>A login that begins at a table goes on while the scene changes.</summary>
    public override bool OutlastsScene => true;

    private static LocalDataController Settings => LocalDataController.instance;

    private static LobbyController Lobby => LobbyController.Instance;

    protected override void OnCreated() => m_loader.OnLoaderDone += () => m_onLoaderDone?.Invoke();

    public override void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        base.Show(manager, close_delegate);
        // At a table the layer has just opened itself, and with it the way to the cards below.
        manager.BlockRayCasting();
        LoggerController.Write("Welcome Overlay shown");
        m_loader.UpdateImmediate(ProgressAtStart);
        if (RemoteAssetManager.instance.BgSprite is not { } splash)
            return;
        m_bgImage.Art = splash;
        m_bgImage.Node.Active = true;
        DefaultLogo.Active = false;
    }

    /// <param name="progress">From 0 to 1. The bar never goes back.</param>
    /// <param name="onLoaderDone">Runs when the bar is full, in place of the action that was given before.</param>
    public void UpdateProgress(float progress, Action? onLoaderDone = null)
    {
        m_loader.UpdateWithAnim(progress);
        m_onLoaderDone = onLoaderDone;
    }

    public void ShowButtons()
    {
        if (!Settings.GetSettingAsBool("SplashSignInEnabled", true) || StateController.Instance.GetSignedInProvider() != "")
            return;
        LoaderProgressCanvas.Opacity = 0;
        SignInContainer.Active = true;
        AppleButton.Active = OperatingSystem.IsMacOS();
    }

    public void ShowProgressBar()
    {
        LoaderProgressCanvas.Opacity = 1;
        SignInContainer.Active = false;
    }

    public void CountdownToGuestLogin()
    {
        countdown?.Cancel();
        secondsLeft = Settings.GetSettingAsInt("EnterAsGuestOnSplash", 10);
        Count();
    }

    public void SplashLoader_GuestLogin()
    {
        if (!Choose())
            return;
        StateController.Instance.SetSignedInProvider(SignInProviders.Guest);
        ShowProgressBar();
        Lobby.ContinueLogin();
    }

    public void SplashLoader_FacebookLogin()
    {
        if (!Choose())
            return;
        ShowProgressBar();
        Lobby.FacebookLogin(OfferAgainAfterFailure, showWaitIndication: false);
    }

    public void SplashLoader_AppleLogin()
    {
        if (!Choose())
            return;
        ShowProgressBar();
        Lobby.AppleLogin(OfferAgainAfterFailure, showWaitIndication: false);
    }

    /// <summary>The buttons stay until Google has answered.</summary>
    public void SplashLoader_GoogleLogin()
    {
        if (Choose())
            Lobby.GoogleLogin(OnGoogleAnswer, showWaitIndication: false);
    }

    public void Button_SupportClicked() => WebExternalController.Instance.OpenSupportForWhoeverIsHere();

    /// <summary>
    /// Stays in sight until the lobby has its pictures. Whoever clicks meanwhile hasn't seen what lies below, such as a table that costs coins.
    /// A newcomer never sees the lobby: his first search opens at once, and covers this overlay.
    /// </summary>
    protected override void Vanish()
    {
        if (!LeadsToLobby)
        {
            base.Vanish();
            return;
        }
        var group = Node.GetOrAdd<Group>();
        group.Reacts = false;
        // The layer lets presses through as soon as no overlay is open.
        group.IgnoresGroups = true;
        // The back key belongs to what is seen, too.
        Host.Input.HandleBack(this, static () => true);
        Run(Leave());
    }

    private IEnumerator Leave()
    {
        // By then the lobby, and what opens in it by itself, has been drawn once.
        yield return Wait.Step;
        yield return Wait.Step;
        yield return Host.Pictures.Completion(LongestWaitForPictures);
        yield return Wait.While(static () => PopupManager.Instance.GetOpenPopup is SearchingForPlayerPopup { HasOpened: false });
        FadeAway(blocks: true);
    }

    /// <returns>False if the player has chosen already.</returns>
    private bool Choose()
    {
        if (isAlreadySignedIn)
            return false;
        isAlreadySignedIn = true;
        Countdown.Node.Active = false;
        return true;
    }

    private void Count()
    {
        if (secondsLeft <= 0)
        {
            SplashLoader_GuestLogin();
            return;
        }
        Countdown.Content = $"Entering as a guest in {secondsLeft}";
        countdown = Delay(1, () =>
        {
            secondsLeft--;
            Count();
        });
    }

    private void OnGoogleAnswer(bool success)
    {
        OfferAgainAfterFailure(success);
        if (!success || m_manager == null)
            return;
        ShowProgressBar();
        StateController.Instance.SetSignedInProvider(SignInProviders.Google);
        Lobby.ContinueLogin();
    }

    private void OfferAgainAfterFailure(bool success)
    {
        // A sign-in whose profile can't be read fails only after the player has been logged in as a guest.
        // A login that has failed is tried again from its popup, and a guest's login must not run beside it.
        if (success || m_manager == null || ModelManager.IsUserIDSet() || Lobby.IsWaitingForAdmission)
            return;
        isAlreadySignedIn = false;
        Countdown.Node.Active = true;
        ShowButtons();
        if (secondsLeft <= 0)
            CountdownToGuestLogin();
    }
}
