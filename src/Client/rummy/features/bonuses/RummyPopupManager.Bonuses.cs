using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowDailyPopup(AddMode addMode, PopupClosedDelegate? close_delegate) =>
        Show<PopupBase>(addMode, close_delegate, template: MultiAppManager.GetApp() == MultiAppManager.App.Brisko ? "SlotPopup" : "DailyBonusUIPopup");
}
