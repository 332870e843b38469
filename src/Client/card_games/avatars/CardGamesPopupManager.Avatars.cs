using cardGames.views.popups;
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <summary>Warns of a word that the filter for names does not allow.</summary>
    public abstract void ShowCensorshipPopup(AddMode add_mode, PopupClosedDelegate? close_delegate);

    public AvatarCreationPopup ShowMavatarCreationPopup(AddMode add_mode, PopupClosedDelegate? close_delegate) =>
        Show<AvatarCreationPopup>(add_mode, close_delegate, popup => popup.SetData(), unloadAssets: true);
}
