using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Asks before the player quits a match that is played for coins per point.</summary>
public class C4PQuitPopup : QuitPopup
{
    public Text totalCoinsLost = null!;
    public Text buyInCoinsLost = null!;
    public Text penaltyCoinsLost = null!;

    public void Init(int buyIn, int penalty, Action stay, Action quit)
    {
        buyInCoinsLost.Content = FormatUtils.FormatBalanceWithCoinSprite(buyIn);
        penaltyCoinsLost.Content = FormatUtils.FormatBalanceWithCoinSprite(penalty);
        totalCoinsLost.Content = FormatUtils.FormatBalanceWithCoinSprite((long)buyIn + penalty);
        onStayClicked = stay;
        onQuitClicked = quit;
    }
}
