/*
 * Declares the settings popup that a concrete popup manager must implement.
 */
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public abstract void ShowSettingsPopup(AddMode add_mode, bool disable_FB_button);
}
