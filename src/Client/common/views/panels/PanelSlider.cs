using common.utils;
using Engine;

namespace common;

/// <summary>A panel at the edge of the screen that slides in and out. Its pivot lies at that edge.</summary>
[Element]
public sealed class PanelSlider : Component
{
    private Motion? sliding;

    public bool startingClosed = true;
    public double slideTime = .2;
    public Ease easeType = Ease.In;

    /// <summary>Run when the panel begins to move.</summary>
    public Action? OnOpen { get; set; }
    public Action? OnClose { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>Where the closed panel stands.</summary>
    public float width { get; private set; }

    protected override void OnStarted()
    {
        if (Node.Pivot.X is not (0 or 1))
            LoggerController.Error($"slider {Node.Name} pivot not set up correctly");
        width = Node.Pivot.X == 0 ? -Node.Width : Node.Width;
        IsOpen = !startingClosed;
    }

    public void OpenPanel(bool immediately)
    {
        if (!IsOpen)
            Move(0, true, OnOpen, immediately);
    }

    public void ClosePanel(bool immediately)
    {
        if (IsOpen)
            Move(width, false, OnClose, immediately);
    }

    public void Slide(bool immediately) => SlideTo(!IsOpen, immediately);

    public void SlideTo(bool open, bool immediately)
    {
        if (open)
            OpenPanel(immediately);
        else
            ClosePanel(immediately);
    }

    /// <inheritdoc cref="BackKeyExtensions.CloseWithBackKey"/>
    public void CloseWithBackKey(Action close) => this.CloseWithBackKey(() => IsOpen, close);

    /// <summary>Back to how it started, at once.</summary>
    public void ForceReset()
    {
        IsOpen = startingClosed;
        SlideTo(!startingClosed, true);
    }

    private void Move(float x, bool isOpen, Action? told, bool immediately)
    {
        sliding?.Cancel();
        sliding = Node.MoveXTo(x, immediately ? 0 : slideTime, easeType);
        Host.Raise(told);
        IsOpen = isOpen;
    }
}
