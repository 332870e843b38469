using common.comm;
using Engine;

namespace common;

/// <summary>Tells that the connection is gone, with what can be done about it. What its buttons do decides whether it closes.</summary>
public sealed class DisconnectPopup : PopupBase
{
    public Text m_title = null!;
    public Text m_message = null!;
    public Picture m_sign = null!;

    /// <summary>Turns while the connection may come back by itself.</summary>
    public Node m_spinner = null!;
    public Button m_button = null!;
    public Button m_green_button = null!;
    public Button m_blue_button = null!;

    public override int Depth => Depths.Notice;

    public override bool IsAboutConnection => true;

    public void Init(string title, string message, string button_text, Action? close_action, bool useRedButton, bool CloseOnReconnect, bool useBlueButon)
    {
        m_title.Content = title;
        m_message.Content = message;
        m_spinner.Active = CloseOnReconnect;
        m_button.Node.Active = useRedButton;
        m_green_button.Node.Active = !useRedButton;
        m_blue_button.Node.Active = useBlueButon;
        var button = useRedButton ? m_button : m_green_button;
        button.Caption = button_text;
        button.Clicked += close_action;
        if (!CloseOnReconnect)
            return;
        var server = GameServerManager.Instance;
        server.Socket_Reconnected_Event += CloseOnReconnectCall;
        AtEnd(() => server.Socket_Reconnected_Event -= CloseOnReconnectCall);
    }

    public void SetSupportOnClickAction(Action go_support_action) => m_blue_button.Clicked += go_support_action;

    private void CloseOnReconnectCall()
    {
        // The event comes a second after the success, and the connection may be gone again by then.
        if (GameServerManager.Instance.IsConnected)
            Leave();
    }
}
