using common;

namespace rummy.views.popups;

/// <summary>Frames the <see cref="RummyAppButtons"/>.</summary>
public sealed class RummyAppsPopup : PopupBase
{
    public override void CloseButtonClicked() => Leave();
}
