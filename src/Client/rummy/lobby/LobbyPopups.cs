using common;
using rummy.models;

namespace rummy.views.popups;

public class GameRulesPopup : PopupBase
{
    public void Init() => NotBuilt.Yet();
}

/// <summary>Each brand has a template of its own for it, such as "HowToPlayKavrelsPopup".</summary>
public class HowToPlayPopup : PopupBase;

public class OverlayTableUnlocked : OverlayPopupBase
{
    public void SetData(List<RummySitAndGoMatch> singleItems) => NotBuilt.Yet();
}

