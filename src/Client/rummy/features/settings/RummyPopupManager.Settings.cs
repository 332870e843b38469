/*
 * Opens the settings in the given mode, and hands over the Facebook button's flag while the popup
 * is filled.
 */
using cardGames.views.popups;
using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override void ShowSettingsPopup(AddMode add_mode, bool disable_FB_button) =>
        Show<SettingsPopup>(add_mode, fill: popup => popup.Disable_fb_connect_button = disable_FB_button);
}
