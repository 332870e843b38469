using cardGames.quests.models;
using common;
using common.ims.model;
using common.ims.views;

namespace cardGames.views.popups;

public class QuestPopup : IMSPopup
{
    public Quest? m_model { get; set; }
}

public class IMSQuestOpenTablePopup : QuestPopup;

public class QuestRewardPopup : PopupBase;

public class QuestBoostRewardSummaryPopup : PopupBase
{
    public IMSGoodsList? goodsList { get; set; }
}
