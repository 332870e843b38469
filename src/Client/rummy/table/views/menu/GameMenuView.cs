using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The menu at the table: settings, how to play, and the way out of a match.</summary>
public sealed class GameMenuView : BaseMenuView
{
    public const int QuitSeconds = 10;

    /// <summary>Covers the table while the menu is open; a tap on it closes the menu.</summary>
    public Button m_clearCloseButton = null!;

    /// <summary>The dark behind the open menu.</summary>
    public Group shade = null!;

    public Button m_quitButton = null!;

    /// <summary>Lies beside the menu's button. The table's contents view shows it and takes its clicks.</summary>
    public Button m_gameRulesButton = null!;
    public Template quitBriskoGamePopup = null!;

    private Tween? shading;
    private RummyTable? table;
    private Engine.Timer? countdown;
    private QuitBriskoGamePopup? countdownPopup;

    /// <summary>Keeps the menu's button off, as in a lesson that covers the table.</summary>
    public bool IsLocked { get; set; }

    /// <summary>The menu stays closed while this returns false.</summary>
    public Func<bool>? ExternalAllowToQuit { get; set; }

    /// <summary>The seconds until a delayed quit asks its question.</summary>
    public int quitCounter { get; private set; }

    private static bool CanOpenNow => Singles.Find<RummyModelManager>()?.GetTable()?.State is >= RummyGameState.WaitingForAck and <= RummyGameState.OppoTurnDiscard;

    private bool MustWaitToQuit => table?.CurrentPlayer == GameController.OPPONENT
        && GameController.Instance.oppCardsInHand <= LocalDataController.instance.GetSettingAsInt("OpponentHandCountToDisableQuit", 11);

    /// <summary>Takes the current table; a rematch and a reconnect replace it.</summary>
    public void GetTable() => table = RummyModelManager.Instance.GetTable();

    public override void OpenMenuPanel(bool immediate)
    {
        GetTable();
        if (!m_menu_button.Reacts || table == null)
            return;
        if (!CanOpenNow)
        {
            CloseMenuPanel(true);
            return;
        }
        if (ExternalAllowToQuit?.Invoke() == false)
            return;
        EnableClearCloseButton(true);
        base.OpenMenuPanel(immediate);
        // Opening has switched all buttons on.
        m_quitButton.Reacts = QuitQuestion.IsQuitAllowed;
    }

    public override void DisableButtonsEnableMenuButton()
    {
        base.DisableButtonsEnableMenuButton();
        // With the quit button switched off, the countdown would lead to nothing.
        StopQuitCountdown();
        EnableClearCloseButton(false);
    }

    public void EnableClearCloseButton(bool enable)
    {
        m_clearCloseButton.Node.Active = enable;
        shading?.Cancel();
        shading = shade.FadeTo(enable ? 1 : 0, panelSlider.slideTime);
    }

    /// <summary>Asks whether to quit; in the opponent's turn only after a countdown.</summary>
    public void Btn_Quit()
    {
        StopQuitCountdown();
        GetTable();
        if (MustWaitToQuit)
            StartQuitCountdown();
        else
            Quit(false);
    }

    public void Quit(bool immediateMenuClose)
    {
        if (m_quitButton.Reacts && QuitQuestion.Ask(QuitMatch, knowsKavrels: true))
            CloseMenuPanel(immediateMenuClose);
    }

    public void StayInMatch() => QuitQuestion.Stay();

    public void QuitMatch()
    {
        QuitQuestion.Confirm();
        var timer = TableView.Instance?.TableContentsView.GetTimerView();
        timer?.StopTimer();
        timer?.SetIsQuited(true);
        BaseTableAnimationView.Instance?.BlockActionsWhileQuitting();
    }

    /// <summary>Ends the countdown and closes its popup, but no other.</summary>
    public void StopQuitCountdown()
    {
        countdown?.Cancel();
        if (countdownPopup.IsAlive())
            PopupManager.Instance.HidePopup(countdownPopup);
        countdownPopup = null;
    }

    public void AndroidBackButtonClicked()
    {
        m_quitButton.Reacts = true;
        GetTable();
        if (!PopupManager.Instance.IsPopupShown && table is { IsPlayerTurn: true })
            Btn_Quit();
    }

    public void ForceCloseMenuBackFromBackGround(bool sessionTimeOut, TimeSpan pauseSpan)
    {
        if (!sessionTimeOut)
            CloseMenuPanel(true);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        EnableClearCloseButton(false);
        // The template is also opened where no game runs.
        if (Singles.Find<AndroidBackButtonListener>() is not { } backKey)
            return;
        var background = BackgroundController.Instance;
        backKey.BackButtonClicked += AndroidBackButtonClicked;
        background.OnGoingToBackground += CloseAtOnce;
        background.OnBackFromBackground += ForceCloseMenuBackFromBackGround;
        AtEnd(() =>
        {
            backKey.BackButtonClicked -= AndroidBackButtonClicked;
            background.OnGoingToBackground -= CloseAtOnce;
            background.OnBackFromBackground -= ForceCloseMenuBackFromBackGround;
        });
    }

    /// <summary>A button that would do nothing must not look as if it could be used.</summary>
    protected override void OnUpdate() => m_menu_button.Reacts = !panelSlider.IsOpen && !IsLocked && CanOpenNow && !TableAnimationsViewRummy51.IsGoingOut;

    private void CloseAtOnce() => CloseMenuPanel(true);

    private void StartQuitCountdown()
    {
        quitCounter = QuitSeconds;
        countdownPopup = RummyPopupManager.Instance.ShowQuitCountdownPopup(quitBriskoGamePopup, this);
        countdown = Repeat(1, 1, CountDown);
    }

    private void CountDown()
    {
        // Whatever has replaced the popup, such as the score or a lost connection, must not be replaced by the question.
        if (!countdownPopup.IsAlive() || countdownPopup.IsClosing || GameController.Instance.GameEnded || QuitQuestion.IsResultShown)
        {
            StopQuitCountdown();
            return;
        }
        GetTable();
        quitCounter--;
        if (quitCounter > 0 && table is not { IsPlayerTurn: true })
        {
            countdownPopup.ShowSeconds(quitCounter);
            return;
        }
        StopQuitCountdown();
        Quit(false);
    }
}
