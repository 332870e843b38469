using cardGames;
using cardGames.controllers;
using cardGames.views.popups;
using common;
using common.models;
using common.utils;
using Engine;

namespace rummy.views.popups;

/// <summary>The reward for friends who have joined by the player's invitation.</summary>
public sealed class InviteBonusPopup : BonusPopup
{
    private static readonly BalanceFlight way = new(Seconds: 1, Swelling: 2, SwellingSeconds: .5, Path: [new(.5f, .4f)]);

    private bool isClaiming;

    public Text subTitleText = null!;
    public Text amountText = null!;
    public Button m_collect_button = null!;
    public Node m_working_animation_indicator = null!;
    public Node m_coins_emmiter = null!;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (Store.FindBonus(Bonus.BonusTypes.Invite, subType: 0) is not InviteBonus bonus)
            return;
        subTitleText.Content = bonus.Inviters.Count == 1 ? "your friend joined the game" : $"{bonus.Inviters.Count} friends joined the game";
        amountText.Content = FormatUtils.FormatBalanceWithCoinSprite(bonus.IMSGoodsListValue.CoinsValue, spriteIndex: 0);
    }

    public override void CloseButtonClicked() => Leave();

    public void Btn_CollectClick()
    {
        if (isClaiming)
            return;
        isClaiming = true;
        ShowWorking(m_collect_button, m_working_animation_indicator);
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Invite, claimedDelegate: WhileAlive(OnBonusClaimed));
    }

    private void OnBonusClaimed(bool success, BonusAwarded? awarded)
    {
        if (success && awarded != null)
            FlyCoins(way, m_coins_emmiter, awarded.GoodsList.CoinsValue, Leave);
        else
            Leave();
    }
}
