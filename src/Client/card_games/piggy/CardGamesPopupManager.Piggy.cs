/*
 * Opens the piggy bank's popups, passing the add mode and close delegate on to Show.
 */
using cardGames.views.popups;
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public virtual void ShowPiggyUnlockedPopup(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        if (SkipWhileMetaIsBlocked(close_delegate))
            return;
        // The sound hangs on the popup's OnShow and not on this call, since an add mode such as
        // DontShowIfPopupShown can keep the popup away.
        Show<PiggyUnlockedPopup>(add_mode, close_delegate, popup => popup.OnShow = CardGamesSoundsController.Instance.TableUnlocked, unloadAssets: true);
    }

    public virtual void ShowPiggyOfferPopup(PopupClosedDelegate? close_delegate) => Show<PiggyPopup>(AddMode.ShowAndRemove, close_delegate, unloadAssets: true);

    public virtual void ShowPiggyInfoPopup() => Show<PopupBase>(AddMode.ShowAndKeep, template: "PiggyInfoPopup", unloadAssets: true);
}
