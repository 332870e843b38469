using Engine;

namespace rummy.views;

/// <summary>A message with one button, outside the stack of popups.</summary>
[Element]
public sealed class NetworkErrorView : Component
{
    public Text m_message_text = null!;

    public string Message { set => m_message_text.Content = value; }

    public Text Caption_button { get; set; } = null!;

    public Action? Button_action { get; set; }

    public void BT_Button_Clicked()
    {
        Node.Active = false;
        Button_action?.Invoke();
    }
}
