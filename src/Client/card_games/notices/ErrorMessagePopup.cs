using Engine;

namespace common;

/// <summary>A panel of the screen, not of the stack, for errors with all that is known of them.</summary>
public sealed class ErrorMessagePopup : PopupBase
{
    public Text m_error = null!;
    public Text m_stack = null!;

    public string Error_message { get => m_error.Content; set => m_error.Content = value; }

    public string Stack_error_message { get => m_stack.Content; set => m_stack.Content = value; }

    public void OkButtonClicked() => Node.Active = false;
}
