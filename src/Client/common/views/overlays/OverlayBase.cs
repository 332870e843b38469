using Engine;

namespace common;

public delegate void OverlayClosedDelegate();

/// <summary>Something that lies over the screens without being a popup: coins in flight, a tutorial, a reward.</summary>
[Element]
public abstract class OverlayBase : Component
{
    private const double FadeSeconds = .2;

    private OverlayClosedDelegate? m_close_delegate;

    /// <summary>Its drawing order, read when it is shown. An overlay that is opened from a popup needs <see cref="Depths.OverlayOverPopups"/>.</summary>
    public virtual int Depth => Depths.Overlay;

    /// <summary>Most overlays end with the scene in which they were shown.</summary>
    public virtual bool OutlastsScene => false;

    protected OverlaysManager? m_manager { get; private set; }

    /// <summary>For the layer. The overlay's node is active already.</summary>
    public virtual void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;
        (m_manager, m_close_delegate) = (manager, close_delegate);
    }

    public virtual void OnBackButtonClicked() { }

    /// <summary>For the layer. Whoever wants an overlay gone tells <see cref="OverlaysManager.HideOverlay"/>.</summary>
    public virtual void Close()
    {
        Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;
        var closed = m_close_delegate;
        (m_manager, m_close_delegate) = (null, null);
        Host.Guard(() => closed?.Invoke(), this, "what follows an overlay");
        Vanish();
    }

    public void OverrideCloseDelegate(OverlayClosedDelegate? new_close_delegate) => m_close_delegate = new_close_delegate;

    /// <summary>The overlay is closed for everybody, and has only to go from the screen.</summary>
    protected virtual void Vanish() => Node.Destroy();

    /// <param name="blocks">Takes all presses until it has gone.</param>
    protected void FadeAway(bool blocks = false)
    {
        Node.GetOrAdd<Group>().Blocks = blocks;
        Node.FadeTo(0, FadeSeconds).WhenEnded(_ => Node.Destroy());
    }

    protected override void OnDisabled() => Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;
}
