using common;
using Engine;
using SkiaSharp;

namespace rummy.utils;

public static class UtilViewManager
{
    public static readonly SKColor DISABLE_BUTTON_COLOR = new(207, 24, 41);

    /// <summary>Dims the label of a button that does not react.</summary>
    public static void EnableDisableButton(Button button) => ViewUtils.EnableDisableButtonText(button);
}
