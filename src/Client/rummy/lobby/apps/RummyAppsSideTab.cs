using common;
using Engine;
using platform;

namespace rummy.views;

/// <summary>The tab at the footer's right end, from which the <see cref="RummyAppButtons"/> slide in.</summary>
[Element]
public sealed class RummyAppsSideTab : Component
{
    private Tween? blockerFade;

    /// <summary>Covers the lobby while the panel is open; a tap on it closes the panel.</summary>
    public Group blocker = null!;

    public PanelSlider slider = null!;

    /// <summary>Lengthens the closed tab on phones whose rounded corner would hide it.</summary>
    public Node iosTab = null!;

    protected override void OnStarted()
    {
        slider.OnOpen += () => Show(isOpen: true);
        slider.OnClose += () => Show(isOpen: false);
        slider.CloseWithBackKey(() => slider.ClosePanel(false));
        Show(isOpen: false);
    }

    private void Show(bool isOpen)
    {
        blockerFade?.Cancel();
        blockerFade = blocker.FadeTo(isOpen ? 1 : 0, slider.slideTime);
        blocker.Blocks = isOpen;
        iosTab.Active = !isOpen && Platform.Current.DeviceModel.StartsWith("iPhone", StringComparison.Ordinal);
    }
}
