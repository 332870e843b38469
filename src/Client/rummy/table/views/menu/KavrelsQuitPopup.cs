using cardGames.views.popups;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>Asks before the player quits a match whose stake is multiplied by kavrels.</summary>
public sealed class KavrelsQuitPopup : QuitPopup
{
    public Text lossText = null!;

    public void Init(long totalLoss, Action stay, Action quit)
    {
        lossText.Content = FormatUtils.FormatBalanceWithCoinSprite(totalLoss);
        onStayClicked = stay;
        onQuitClicked = quit;
    }
}
