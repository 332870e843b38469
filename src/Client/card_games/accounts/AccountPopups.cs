/*
 * Gives two account popups setup methods that only call NotBuilt.Yet.
 */
using common;

namespace cardGames.views.popups;

public class PlaftormsReconnectPopup : PopupBase
{
    public void SetPlatform(string platform) => NotBuilt.Yet();
}

public class DeleteAccountPopup : PopupBase
{
    public void Init(string gameName) => NotBuilt.Yet();
}
