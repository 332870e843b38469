using Engine;

namespace common;

/// <summary>Lets a tap on a part of a popup that looks like an overlay close the popup.</summary>
[Element]
public sealed class FakeOverlayCloseFunction : Component, IClick
{
    private PopupBase? popupBase;

    public void Setup(PopupBase? realPopup)
    {
        if (realPopup == null)
            LoggerController.Error("null popup object passed to FakeOverlayCloseFunction. Something in the injection went horribly wrong.");
        popupBase = realPopup;
    }

    void IClick.OnPointerClick(PointerEvent e)
    {
        if (popupBase != null)
        {
            popupBase.CloseButtonClicked();
            return;
        }
        LoggerController.Warning($"popup manager attempts to close UNSAFELY the popup {Node.Parent?.Name}or some parent of it");
        PopupManager.Instance.HidePopup();
    }
}
