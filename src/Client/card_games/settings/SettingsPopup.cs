using common;

namespace cardGames.views.popups;

public class SettingsPopup : PopupBase
{
    public void DisableFacebookButton() => NotBuilt.Yet();
}
