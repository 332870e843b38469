/*
 * Opens the note about a deposit and the cashier. The two cashier shortcuts differ in
 * openGemsStore alone; both keep the popup and pass OpenType.OTHER.
 */
using common;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowSuccessfulDeposit(long coinsAmount) => Show<SuccessfulDepositpopup>(AddMode.ShowAndRemove, fill: popup => popup.SetAmount(coinsAmount));

    public void ShowCashierIMSPopup() => ShowCashierIMSPopup(AddMode.ShowAndKeep, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);

    public void ShowCashierIMSPopup_Gems() => ShowCashierIMSPopup(AddMode.ShowAndKeep, openGemsStore: true, openGemsStoreFromMiniGame: false, OpenType.OTHER);
}
