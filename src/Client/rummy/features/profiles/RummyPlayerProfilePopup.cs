using cardGames.models;
using common;

namespace rummy.views.popups;

public class RummyPlayerProfilePopup : PopupBase
{
    public void Init(User? user, bool editableClient) => NotBuilt.Yet();

    public void SetOneTimeDataForOtherUser(User? user) => NotBuilt.Yet();
}
