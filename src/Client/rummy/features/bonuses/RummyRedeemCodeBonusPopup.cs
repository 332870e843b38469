using cardGames;
using cardGames.views.popups;
using common;
using common.models;
using common.utils;
using common.views;
using Engine;

namespace rummy.views.popups;

/// <summary>Presents what a code has given, and goes by itself.</summary>
public class RummyRedeemCodeBonusPopup : BonusPopup
{
    private const double SecondsBeforeCollecting = 1.25;
    private const double SecondsAfterLanding = .5;
    private const double SecondsWithoutCoins = 2;

    private BonusAwarded? m_bonusAwarded;
    private Engine.Timer? collecting;

    public Node m_coins_emmiter = null!;
    public Text coins_text = null!;
    public GoodsListPanelsView m_goods = null!;

    public void Init(BonusAwarded? bonusAwarded)
    {
        m_bonusAwarded = bonusAwarded;
        if (bonusAwarded?.GoodsList is not { } goods)
            return;
        HoldCoins(goods);
        m_goods.SetData(goods, showTooltip: true, fromClient: true, dontReduceSize: false);
        coins_text.Content = FormatUtils.FormatBuyInWithCoinSprite(goods.CoinsValue);
        openingSound = CardGamesSoundsController.ArrivalOf(goods);
    }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        collecting ??= Delay(SecondsBeforeCollecting, CollectBonus, Clock.Real);
    }

    private void CollectBonus()
    {
        if (m_bonusAwarded == null)
        {
            LoggerController.Write("General Bonus Claim Error");
            Leave();
            return;
        }
        AnnounceAward();
        var coins = m_bonusAwarded.GoodsList.CoinsValue;
        FlyCoins(ShortFlight, m_coins_emmiter, coins, () => Delay(coins == 0 ? SecondsWithoutCoins : SecondsAfterLanding, Leave, Clock.Real));
    }
}
