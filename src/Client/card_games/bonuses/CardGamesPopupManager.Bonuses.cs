using cardGames.views.popups;
using common;
using common.ims.model;
using common.models;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public void ShowFreeCoinsPopup(AddMode addMode, PopupClosedDelegate? closeDelegate) => Show<FreeCoinsPopup>(addMode, closeDelegate);

    public void ShowGeneralBonusPopup(Bonus.BonusTypes bonus_type, AddMode addMode, PopupClosedDelegate? close_delegate, bool autoClose = false,
        BonusAwarded? bonusAwarded = null, IMSInteractionZone? originIZone = null) =>
        Show<GeneralBonusPopup>(addMode, close_delegate, popup => popup.Init(bonus_type, bonusAwarded, autoClose, originIZone));
}
