using Engine;

namespace common;

/// <summary>A bar that follows its target by one unit a frame, however long the frames are: its width says how long it takes.</summary>
[Element]
public abstract class LoadingBar : Component
{
    private bool m_done;

    public Node m_progress_image = null!;

    /// <summary>Raised once, when the bar is full.</summary>
    public event Action? OnLoaderDone;

    /// <summary>The target, from 0 to 1.</summary>
    protected float m_cur_val { get; private set; }

    protected float m_width { get; private set; }

    protected override void OnCreated()
    {
        m_width = Node.Width;
        Show(m_cur_val);
    }

    public void UpdateImmediate(float val)
    {
        m_cur_val = val;
        // On a node that has never been active the width is unknown; OnCreated shows the value then.
        if (m_width > 0)
            Show(val);
    }

    /// <summary>Raises the target, and never lowers it.</summary>
    public void UpdateWithAnim(float val) => m_cur_val = Math.Max(m_cur_val, val);

    protected abstract void Show(float val);

    protected void ReportDone()
    {
        if (m_done)
            return;
        m_done = true;
        Host.Raise(OnLoaderDone);
    }
}
