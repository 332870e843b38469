using common;

namespace rummy.views.popups;

public class SuccessfulDepositpopup : PopupBase
{
    public void SetCoins(long coinsAmount) => NotBuilt.Yet();
}
