using Engine;

namespace rummy.views;

/// <summary>A part of the chat that hangs on the right edge of the window, and hides by sliding out by its own width.</summary>
[Element]
public abstract class ChatSlider : Component
{
    private Motion? sliding;

    protected float slideDistance => Node.Width;

    /// <param name="slideTime">0 moves it within this call.</param>
    public void Slide(bool show, float slideTime)
    {
        sliding?.Cancel();
        sliding = Node.MoveXTo(show ? 0 : slideDistance, slideTime, Ease.Out);
    }
}
