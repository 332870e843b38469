using common;

namespace cardGames.views.popups;

public class SettingsPopup : PopupBase
{
    public bool Disable_fb_connect_button { get; set; }
}
