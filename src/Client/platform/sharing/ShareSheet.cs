using Engine;

namespace platform;

/// <summary>Stands for the system's share sheet: it shows the text, and copies it.</summary>
public sealed class ShareSheet : PlatformWindow
{
    public Text m_heading = null!;
    public Text m_text = null!;
    public Button m_copy = null!;

    public void Show(string title, string text)
    {
        m_heading.Content = title;
        m_text.Content = text;
        Open(Node.DestroyNow);
    }

    public void Copy()
    {
        Host.Input.Clipboard.Text = m_text.Content;
        m_copy.Caption = "Copied";
    }
}
