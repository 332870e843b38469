/*
 * Opens one popup type for both profiles: a null user for the player's own, a given user, without
 * editing, for an opponent's.
 */
using cardGames.models;
using common;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowPlayerProfile(AddMode addMode, bool editable) => Show<RummyPlayerProfilePopup>(addMode, fill: popup => popup.Init(user: null, editable));

    public void ShowOpponentProfile(User user) => Show<RummyPlayerProfilePopup>(AddMode.ShowAndRemove, fill: popup => popup.Init(user, editableClient: false));
}
