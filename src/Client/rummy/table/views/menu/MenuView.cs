using common;
using common.models;
using Engine;
using platform;
using rummy.models;

namespace rummy.views;

/// <summary>A menu that slides its own node between two places. The table uses <see cref="GameMenuView"/>; this one has no countdown before a quit.</summary>
[Element]
public sealed class MenuView : Component
{
    private const double SlideTime = .3;

    public Button m_menu_button = null!;
    public Button m_closeButtonSettingsPanel = null!;
    public Button m_clearCloseButton = null!;
    public Button m_support_button = null!;
    public Button m_howToPlayButton = null!;
    public Button? m_quitButton;
    public Node? m_fullScreenBtn;
    public Text m_version = null!;

    /// <summary>Siblings of the menu's node.</summary>
    public Node m_shown_target_placeholder = null!;
    public Node m_hidden_target_placeholder = null!;

    private Motion? sliding;

    public bool isOpen { get; private set; }

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static bool IsAtFinishedTable => TableView.Instance != null && QuitQuestion.IsRoundOver;


    public void OpenMenuPanel()
    {
        if (IsAtFinishedTable)
        {
            CloseMenuImmediately();
            return;
        }
        Sounds.PlayOpenMenu();
        Slide(open: true, SlideTime);
        var store = RummyModelManager.Instance;
        m_fullScreenBtn?.Active = false;
        m_support_button.Node.Active = store.GetUser()?.User_type != CommonUser.UserType.NonPaying;
        m_quitButton?.Reacts = QuitQuestion.IsQuitAllowed;
        m_howToPlayButton.Reacts = store.GetTable()?.State != RummyGameState.EndGame;
    }

    public void CloseMenuPanel(bool andDisable)
    {
        if (isOpen)
            Sounds.PlayCloseMenu();
        Slide(open: false, SlideTime);
        m_menu_button.Reacts = !andDisable;
    }

    public void CloseMenuImmediately() => Slide(open: false, 0);

    public void EnableMenuButton() => m_menu_button.Reacts = true;

    public void OpenSettingsPopop()
    {
        CloseMenuPanel(false);
        Sounds.ButtonClicked();
        RummyPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
    }

    public void ShowHowToPlay()
    {
        if (!IsAtFinishedTable)
            RummyPopupManager.Instance.ShowHowToPlayPopup();
        CloseMenuPanel(false);
    }

    public void Button_Help() => WebExternalController.Instance.OpenHelpPage(WebPages.Help);

    public void Button_Privacy() => WebExternalController.Instance.OpenHelpPage(WebPages.Privacy);

    public void Button_Support() => WebExternalController.Instance.OpenSupportPage(WebExternalController.GeneralSubject, "");

    public void Button_Quit()
    {
        CloseMenuPanel(false);
        if (m_quitButton is { Reacts: true })
            QuitQuestion.Ask(QuitMatch, knowsKavrels: false);
    }

    public void StayInMatch() => QuitQuestion.Stay();

    public void QuitMatch() => QuitQuestion.Confirm();

    public void InitMenuButtonsInLobby() => m_fullScreenBtn?.Active = false;

    public void InitMenuButtonsInGame() => m_fullScreenBtn?.Active = false;

    protected override void OnStarted()
    {
        m_version.Content = "Version: " + Platform.Current.AppVersion;
        CloseMenuImmediately();
    }

    private void Slide(bool open, double seconds)
    {
        isOpen = open;
        m_clearCloseButton.Node.Active = open;
        m_closeButtonSettingsPanel.Reacts = open;
        m_menu_button.Reacts = !open;
        sliding?.Cancel();
        sliding = Node.MoveXTo((open ? m_shown_target_placeholder : m_hidden_target_placeholder).X, seconds, Ease.In);
    }
}
