using Engine;

namespace platform;

/// <summary>Stands for a message of the system. It is no popup of the game, so none can take its place before it has been read.</summary>
public sealed class SaveWarning : PlatformWindow
{
    public Text m_reason = null!;

    public void Show(string reason)
    {
        m_reason.Content = reason;
        Open(Node.DestroyNow);
    }
}
