using common;
using Engine;
using platform;

namespace rummy.views;

/// <summary>A menu that slides in from the side. Its buttons react only while it is open, the button that opens it only while it is closed.</summary>
[Element]
public class BaseMenuView : Component
{
    private const string VersionExperiment = "35";

    public PanelSlider panelSlider = null!;
    public Text m_version = null!;
    public Button m_menu_button = null!;
    public Node? m_fullScreenBtn;

    private List<Button> buttons = [];

    protected static RummySoundsController Sounds => RummySoundsController.Instance;

    public void EnableButtonsDisableMenuButton() => SwitchButtons(isOpen: true);

    public virtual void DisableButtonsEnableMenuButton() => SwitchButtons(isOpen: false);

    public void OpenSettingsPopup()
    {
        CloseMenuPanel(false);
        Sounds.ButtonClicked();
        RummyPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
    }

    public void OpenHowToPlayPopup()
    {
        CloseMenuPanel(false);
        RummyPopupManager.Instance.ShowHowToPlayPopup();
    }

    public virtual void OpenMenuPanel(bool immediate)
    {
        if (!panelSlider.IsOpen)
            Sounds.PlayOpenMenu();
        panelSlider.OpenPanel(immediate);
    }

    public virtual void CloseMenuPanel(bool immediate)
    {
        if (panelSlider.IsOpen)
        {
            Sounds.PlayCloseMenu();
            panelSlider.ClosePanel(immediate);
        }
        else if (panelSlider.width != 0)
        {
            // A slider that has not started does not know its closed place yet, and still stands there.
            panelSlider.ForceReset();
        }
    }

    protected override void OnCreated()
    {
        panelSlider.OnOpen += EnableButtonsDisableMenuButton;
        panelSlider.OnClose += DisableButtonsEnableMenuButton;
    }

    protected override void OnStarted()
    {
        var group = Singles.Find<ExperimentsManager>()?.GetValue(VersionExperiment) == 2 ? "B" : "A";
        m_version.Content = $"Version: {Platform.Current.AppVersion}_{group}";
        buttons = [.. panelSlider.Node.AllBelow<Button>()];
        m_fullScreenBtn?.Active = false;
        SwitchButtons(isOpen: false);
        panelSlider.CloseWithBackKey(() => CloseMenuPanel(false));
    }

    private void SwitchButtons(bool isOpen)
    {
        buttons.ForEach(button => button.Reacts = isOpen);
        m_menu_button.Reacts = !isOpen;
    }
}
