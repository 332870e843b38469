/*
 * Receives the award, or null, from RummyPopupManager through Init.
 */
using common;
using common.models;

namespace rummy.views.popups;

public class RummyRedeemCodeBonusPopup : PopupBase
{
    public void Init(BonusAwarded? bonusAwarded) => NotBuilt.Yet();
}
