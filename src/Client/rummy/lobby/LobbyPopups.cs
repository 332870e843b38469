using common;
using rummy.models;

namespace rummy.views.popups;

public class GameRulesPopup : PopupBase
{
    public void Init() => NotBuilt.Yet();
}

public class TablesUnlockedPopup : PopupBase
{
    public void Init(List<RummySitAndGoMatch> tables) => NotBuilt.Yet();
}

public class RummyAppsPopup : PopupBase;
