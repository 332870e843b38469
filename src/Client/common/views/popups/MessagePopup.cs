using Engine;

namespace common;

/// <summary>A message with one button.</summary>
public sealed class MessagePopup : PopupBase
{
    private const float Margin = 56;

    public Text m_message = null!;
    public Button m_ok = null!;

    /// <summary>The player has read it; false when it was closed in another way.</summary>
    public bool Ok_clicked { get; private set; }

    public string Message { get => m_message.Content; set => m_message.Content = value; }

    public void SetButtonCaption(string? new_text)
    {
        if (new_text != null)
            m_ok.Caption = new_text;
    }

    /// <summary>The message takes its room.</summary>
    public void DisableButton()
    {
        m_ok.Node.Active = false;
        m_message.Node.SetBottom(Margin);
    }

    public void OkButtonClicked()
    {
        Ok_clicked = true;
        Leave();
    }

    public override void OnBackButtonClicked() => OkButtonClicked();
}
