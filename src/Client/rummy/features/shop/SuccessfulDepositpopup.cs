using common;

namespace rummy.views.popups;

public class SuccessfulDepositpopup : PopupBase
{
    public void SetAmount(long coins) => NotBuilt.Yet();
}
