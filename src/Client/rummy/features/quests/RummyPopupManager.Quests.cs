using cardGames.quests.models;
using cardGames.views.popups;
using common;
using common.ims.model;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public override IMSQuestOpenTablePopup? ShowQuestOpenTableIMSPopup(AddMode addMode, IMSInteractionZone zone, Quest quest, PopupClosedDelegate? close_delegate)
    {
        NotBuilt.Yet();
        close_delegate?.Invoke();
        return null;
    }

    public override void ShowQuestStageRewardPopup(IMSGoodsList? mainGoodsList, IMSGoodsList? secondaryGoodsList, AddMode addMode, PopupClosedDelegate? close_delegate)
    {
        NotBuilt.Yet();
        close_delegate?.Invoke();
    }
}
