using Engine;
using platform;
using rummy;
using rummy.comm;
using rummy.controllers;

namespace common;

/// <summary>Shows developers which brand, server and device this is, and how the program runs. F12 opens and closes it.</summary>
[Element]
public sealed class DevModePanel : Component
{
    private const KeyCode Key = KeyCode.F12;
    private const KeyCode CutKey = KeyCode.F9;

    private double accum;
    private int frames;
    private double timeleft;

    public float updateInterval = .5f;
    public Node m_plate = null!;

    /// <summary>Shown only when the program was started for a tester.</summary>
    public Node m_tester_buttons = null!;

    public QAEnvSelectionPanelView m_environments = null!;
    public Text m_brand_text = null!;
    public Text m_server_text = null!;
    public Text m_qa_server_text = null!;
    public Text m_device_text = null!;
    public Text m_fps_text = null!;
    public Text m_mem_text = null!;
    public Text m_setting_text = null!;

    protected override void OnCreated()
    {
        Host.Input.KeyPressed += TakeKey;
        AtEnd(() => Host.Input.KeyPressed -= TakeKey);
    }

    protected override void OnStarted()
    {
        m_tester_buttons.Active = Platform.Current.IsTester;
        var state = StateController.Instance;
        state.OnQAEnvChanged += OnQAEnvChanged;
        AtEnd(() => state.OnQAEnvChanged -= OnQAEnvChanged);
        OnQAEnvChanged(state.GetQAEnvironment());
    }

    public void OnQAEnvChanged(int index) => m_qa_server_text.Content = NameOfEnvironment(index);

    internal static string NameOfEnvironment(int index) => index switch
    {
        2 => "QA 2",
        3 => "Staging",
        4 => "Dev",
        _ => "QA 1",
    };

    public void Toggle()
    {
        m_plate.Active = !m_plate.Active;
        timeleft = accum = frames = 0;
        // Not with the other values: without a server each reading is a line in the log, and would push the useful ones out.
        if (m_plate.Active)
            m_setting_text.Content = LocalDataController.instance.GetSettingAsBool("ActivateLogFile", false).ToString();
    }

    /// <summary>Like a real cut, it is noticed only when the echo stays away.</summary>
    public void CutConnection() => RummyGameServerManager.Instance.SimulateDisconnectEditor();

    public void ShowGinCheats() => CloseFor(RummyPopupManager.Instance.ShowCheatPopup);

    public void ShowContractCheats() => CloseFor(RummyPopupManager.Instance.ShowCheatPopup_ModeC);

    public void ShowQA() => CloseFor(RummyPopupManager.Instance.ShowTableQA);

    public void ShowAdminPanel() => CloseFor(m_environments.OpenQAAdminPopup);

    /// <summary>After another environment was chosen.</summary>
    public void LogInAgain() => CloseFor(LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene);

    protected override void OnUpdate()
    {
        if (!m_plate.Active)
            return;
        accum += Host.Time.RealStep;
        frames++;
        timeleft -= Host.Time.RealStep;
        if (timeleft > 0)
            return;
        Fill();
        timeleft = updateInterval;
        accum = frames = 0;
    }

    /// <summary>The panel lies above all popups, so it makes way for the one that it opens.</summary>
    private void CloseFor(Action showPopup)
    {
        m_plate.Active = false;
        showPopup();
    }

    private void TakeKey(KeyPress key)
    {
        if (key.Key == Key)
            Toggle();
        else if (key.Key == CutKey && m_plate.Active)
            CutConnection();
    }

    private void Fill()
    {
        m_brand_text.Content = MultiAppManager.GetApp().ToString();
        m_server_text.Content = Platform.Current.Servers.Web;
        m_device_text.Content = LoggerController.Secrets.Hide(StateController.Instance.GetDeviceId());
        m_fps_text.Content = frames > 1 ? $"{frames / accum:0} a second" : "";
        m_mem_text.Content = $"{Environment.WorkingSet >> 20} MB";
    }
}
