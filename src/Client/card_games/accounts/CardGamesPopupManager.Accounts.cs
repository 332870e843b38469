/*
 * Adds the message shown when Apple sign-in is unavailable.
 */
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public void ShowAppleIsNotAvailable() => ShowMessagePopup("Unfortunately, Sign in with apple is not available on this device.", AddMode.ShowAndRemove);
}
