using Engine;

namespace common;

/// <summary>Slides its node to a place beside the one where it began, and back.</summary>
[Element]
public sealed class RectTransformSlider : Component
{
    private float xOrigin;
    private Motion? sliding;

    public float xDestination;
    public double slideTime = .2;
    public Ease easeType = Ease.In;

    public event Action? OnPanelOpened;
    public event Action? OnPanelClosed;

    public bool isOpen { get; private set; }

    protected override void OnStarted()
    {
        xOrigin = Node.X;
        if (Node.Pivot.X is not (0 or 1))
            LoggerController.Error($"slider {Node.Name} pivot not set up correctly");
    }

    public void OpenPanel(bool immediately) => Slide(true, xDestination, OnPanelOpened, immediately);

    public void ClosePanel(bool immediately) => Slide(false, xOrigin, OnPanelClosed, immediately);

    private void Slide(bool open, float x, Action? told, bool immediately)
    {
        if (isOpen == open)
            return;
        isOpen = open;
        sliding?.Cancel();
        sliding = Node.MoveXTo(x, immediately ? 0 : slideTime, easeType);
        Host.Raise(told);
    }
}
