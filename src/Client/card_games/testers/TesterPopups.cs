using common;

namespace cardGames.views.popups;

public class QAAdminPanelPopup : PopupBase;

public class FakeGoogleConnectPopup : PopupBase
{
    public Action<string>? Callback { get; set; }
}
