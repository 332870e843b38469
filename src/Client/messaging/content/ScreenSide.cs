using Engine;

namespace common.ims.views;

/// <summary>Moves its node to a side of the screen when a clip asks for it. So a panel below it can slide in from there, whatever shape the window has.</summary>
[Element]
public sealed class ScreenSide : Component
{
    public void ToLeft() => MoveTo(0);

    public void ToRight() => MoveTo(Host.Root.Width);

    private void MoveTo(float x) => Node.CanvasPosition = Node.CanvasPosition with { X = x };
}
