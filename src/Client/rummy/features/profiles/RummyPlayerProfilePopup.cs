using cardGames.models;
using common;

namespace rummy.views.popups;

public class RummyPlayerProfilePopup : PopupBase
{
    public void Init(User? otherUser, bool editable) => NotBuilt.Yet();

    public void SetOneTimeData(User? user) => NotBuilt.Yet();
}
