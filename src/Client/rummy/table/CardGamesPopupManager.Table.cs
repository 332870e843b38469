using cardGames.views.popups;
using common;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    /// <summary>Asks before the player quits a match that is played for coins per point.</summary>
    public void ShowC4P_QuitPopup(AddMode addMode, int buyIn, int penalty, Action stay, Action quit) =>
        Show<C4PQuitPopup>(addMode, fill: popup => popup.Init(buyIn, penalty, stay, quit));
}
