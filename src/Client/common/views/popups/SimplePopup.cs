using Engine;

namespace common;

/// <summary>A popup that only shows something and has a button to close it.</summary>
public sealed class SimplePopup : PopupBase
{
    public Node? GetCloseButton => Node.Find("CloseButton");

    public override void CloseButtonClicked() => Leave();
}
