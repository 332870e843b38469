using common;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public PopupBase ShowDailyPopup(AddMode addMode, PopupClosedDelegate? close_delegate) =>
        Show<PopupBase>(addMode, close_delegate, template: MultiAppManager.GetApp() == MultiAppManager.App.Brisko ? "SlotPopup" : "DailyBonusUIPopup");
}
