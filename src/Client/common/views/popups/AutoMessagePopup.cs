using Engine;

namespace common;

/// <summary>A message that goes by itself.</summary>
public sealed class AutoMessagePopup : PopupBase
{
    private Action? m_popup_closed_done;
    private float m_time_to_close;
    private Engine.Timer? end;

    public Text m_message = null!;

    /// <param name="close_done">Runs once, at the end of the time or when the popup is closed or covered before.</param>
    /// <param name="depth">Its drawing order; 0 for the usual one.</param>
    public void SetAllData(string message, float time_to_close, Action? close_done, int depth)
    {
        m_message.Content = message;
        m_time_to_close = time_to_close;
        m_popup_closed_done = close_done;
        SetDepth(depth);
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        end?.Cancel();
        end = Delay(m_time_to_close, Leave);
    }

    public override void Close()
    {
        Host.Raise(Interlocked.Exchange(ref m_popup_closed_done, null));
        base.Close();
    }
}
