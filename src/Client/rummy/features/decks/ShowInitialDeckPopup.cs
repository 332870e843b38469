using common;

namespace rummy.views.popups;

public class ShowInitialDeckPopup : PopupBase
{
    public void Init() => NotBuilt.Yet();
}
