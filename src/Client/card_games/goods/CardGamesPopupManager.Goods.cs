using cardGames.views.popups;
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <param name="close_delegate">Never runs.</param>
    public void ShowActiveBoostersPopup(AddMode addMode, PopupClosedDelegate? close_delegate) => Show<ActiveBoostersPopup>(addMode, unloadAssets: true);

    /// <param name="close_delegate">Never runs.</param>
    public void ShowActiveBoostersInfoPopup(AddMode addMode, PopupClosedDelegate? close_delegate) =>
        Show<PopupBase>(addMode, template: "ActiveBoostersInfoPopup", unloadAssets: true);
}
