using common;
using common.models;

namespace rummy.views.popups;

public class RummyRedeemCodeBonusPopup : PopupBase
{
    public void Init(Bonus.BonusTypes bonus_type, BonusAwarded? bonusAwarded) => NotBuilt.Yet();
}
