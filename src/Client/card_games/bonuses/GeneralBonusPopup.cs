using common;
using common.ims.model;
using common.models;

namespace cardGames.views.popups;

public class GeneralBonusPopup : PopupBase
{
    public void Init(Bonus.BonusTypes bonus_type, BonusAwarded? bonusAwarded, bool autoClose, IMSInteractionZone? originIZone) => NotBuilt.Yet();
}
