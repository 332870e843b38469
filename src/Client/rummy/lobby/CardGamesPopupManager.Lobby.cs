using cardGames.views.popups;
using common;
using common.ims;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <param name="close_delegate">Does not run if the room has no tables: a short message is shown then.</param>
    public void ShowVariantRoom(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        if (IMSController.Instance.BannersByLocations.GetValueOrDefault("M1") is { Count: > 0 })
            Show<VariantRoomPopup>(add_mode, close_delegate, popup => popup.Init());
        else
            ShowAutoMessagePopup("Come back later! New games will be available shortly.", message_show_time: 4, AddMode.ShowAndRemove, override_depth: Depths.Notice);
    }
}
