using System.Numerics;
using common;
using common.comm;
using Engine;

namespace cardGames.views.popups;

/// <summary>Covers a match while the connection to the game server is being restored. It closes by itself when that has succeeded, and in no other way.</summary>
public sealed class DisconnectedPopup : PopupBase
{
    private const float PulseScale = 1.15f;
    private const double PulseTime = .5;

    private Action? m_button_action;
    private Motion? pulse;

    public Text m_title_text = null!;
    public Text m_body_text = null!;

    /// <summary>Marks the state in which there is no connection at all.</summary>
    public Node m_disconnected_icon_title = null!;

    /// <summary>Pulses while attempts are under way.</summary>
    public Node m_disconnected_icon = null!;
    public Button m_reconnect_button = null!;

    public override int Depth => Depths.Notice;

    public override bool IsAboutConnection => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        // It also listens while another popup covers it, or it would come back in a state that has passed.
        var connection = GSMFactory.Instance.GetManager();
        connection.Socket_Reconnected_Event += Leave;
        connection.Socket_Disconnected_Event += ShowNoConnection;
        AtEnd(() =>
        {
            connection.Socket_Reconnected_Event -= Leave;
            connection.Socket_Disconnected_Event -= ShowNoConnection;
        });
    }

    /// <param name="buttonAction">What the reconnect button does, which appears when the attempts have failed.</param>
    public void ShowDisconnection(Action? buttonAction)
    {
        m_button_action = buttonAction;
        m_title_text.Content = "CONNECTION LOST";
        m_body_text.Content = "Trying to reconnect...";
        m_disconnected_icon_title.Active = false;
        m_reconnect_button.Node.Active = false;
        m_disconnected_icon.Active = true;
        pulse?.Cancel();
        m_disconnected_icon.Scale = Vector2.One;
        pulse = m_disconnected_icon.ScaleTo(PulseScale, PulseTime, Ease.Cubic.In).Loop(Looping.BackAndForth);
    }

    public void ReconnectButtonClicked()
    {
        // The state comes first: the action may report its failure before it returns.
        ShowDisconnection(m_button_action);
        Host.Raise(m_button_action);
    }

    public void ClosePanel() => Node.Active = false;

    private void ShowNoConnection(bool stillTrying)
    {
        m_title_text.Content = "NO CONNECTION";
        m_body_text.Content = "Please check your connection and try again";
        m_disconnected_icon_title.Active = true;
        if (stillTrying)
            return;
        pulse?.Cancel();
        m_disconnected_icon.Active = false;
        m_reconnect_button.Node.Active = true;
    }
}
