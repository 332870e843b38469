using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override void ShowSettingsPopup(AddMode add_mode, bool disable_FB_button) => NotBuilt.Yet();
}
