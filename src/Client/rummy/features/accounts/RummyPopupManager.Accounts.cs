using cardGames.views.popups;
using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    /// <summary>Asks the player to sign in again to an account that was linked.</summary>
    public void ShowReconnectToPlatformPopUP(string platform) => Show<PlaftormsReconnectPopup>(AddMode.ShowAndKeep, fill: popup => popup.SetPlatform(platform));

    public void ShowDeleteAccountPopup(AddMode add_mode) => Show<DeleteAccountPopup>(add_mode, fill: popup => popup.Init(MultiAppManager.GetApp().ToString()));
}
