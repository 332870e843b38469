using cardGames.controllers;
using cardGames.models;
using common;
using common.ims;
using common.ims.model;
using Engine;

namespace cardGames.views.popups;

/// <summary>
/// A popup that presents a bonus. The claim has credited the goods, so it only shows them arriving. However it is left, the coin box
/// ends with the player's balance.
/// </summary>
public abstract class BonusPopup : PopupBase, IPrizePopup
{
    protected static readonly BalanceFlight ShortFlight = new(Seconds: .75, Swelling: 2, SwellingSeconds: .3, Path: [new(.4f, .4f)], SecondsBeforeSwelling: .3);

    private bool isFlying;

    protected static ModelManager Store => ModelManager.Instance;

    protected static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

    protected static void PlayArrival(IMSGoodsList goods)
    {
        if (goods.CoinsValue != 0)
            Sounds.PlayPurchaseSuccess();
        else
            Sounds.PlayBonusReceived();
    }

    protected static void AnnounceAward() => IMSController.Instance.TriggerEvent(IMSController.EVENT_BONUS_AWARD, deleteAfterTriggering: true);

    /// <summary>Switches a button off, and shows the indicator in place of its text.</summary>
    protected static void ShowWorking(Button button, Node indicator)
    {
        button.Reacts = false;
        button.Label?.Node.Active = false;
        indicator.Active = true;
    }

    /// <summary>Wraps the completion of a claim, whose answer may come when the popup has gone.</summary>
    protected BonusClaimedDelegate WhileAlive(BonusClaimedDelegate completion) => (success, awarded) =>
    {
        if (this.IsAlive())
            completion(success, awarded);
        else
            ShowBalance();
    };

    /// <param name="landed">Does not run if the popup has gone by then.</param>
    protected void FlyCoins(BalanceFlight way, Node start, long coins, Action landed)
    {
        // The flight adds to the box, which may have been refreshed since the claim.
        ShowBalance(less: coins);
        isFlying = true;
        way.FlyCoins(start, coins, () =>
        {
            isFlying = false;
            ShowBalance();
            if (this.IsAlive())
                landed();
        });
    }

    protected override void OnDestroyed()
    {
        if (!Host.IsEnding && !isFlying)
            ShowBalance();
    }

    private static void ShowBalance(long less = 0)
    {
        if (Store.GetUser() is { } player)
            CardGamesPopupManager.Instance.Lobby_coins_balance?.Amount = player.GetCoins() - less;
    }
}
