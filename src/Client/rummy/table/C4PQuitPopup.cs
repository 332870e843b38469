using common;

namespace cardGames.views.popups;

public class C4PQuitPopup : PopupBase
{
    public void Init(int buyIn, int penalty, Action stay, Action quit) => NotBuilt.Yet();
}
