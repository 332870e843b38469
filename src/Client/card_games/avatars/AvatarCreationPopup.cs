/*
 * Gives the popup manager a type to show; SetData calls NotBuilt.Yet.
 */
using common;

namespace cardGames.views.popups;

public class AvatarCreationPopup : PopupBase
{
    public void SetData() => NotBuilt.Yet();
}
