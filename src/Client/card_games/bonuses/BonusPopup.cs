using cardGames.controllers;
using cardGames.models;
using common;
using common.ims;
using common.ims.model;
using Engine;

namespace cardGames.views.popups;

/// <summary>
/// A popup that presents a bonus. The claim has credited the goods, so it only shows them arriving.
/// </summary>
public abstract class BonusPopup : PopupBase, IPrizePopup
{
    protected static readonly BalanceFlight ShortFlight = new(Seconds: .75, Swelling: 2, SwellingSeconds: .3, Path: [new(.4f, .4f)], SecondsBeforeSwelling: .3);

    protected static ModelManager Store => ModelManager.Instance;

    protected static CardGamesSoundsController Sounds => CardGamesSoundsController.Instance;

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
    };

    /// <param name="landed">Does not run if the popup has gone by then.</param>
    protected void FlyCoins(BalanceFlight way, Node start, long coins, Action landed) => way.FlyCoins(start, coins, () =>
    {
        if (this.IsAlive())
            landed();
    });

    /// <summary>For coins that have just been claimed and fly later.</summary>
    protected void HoldCoins(IMSGoodsList goods) => CardGamesPopupManager.Instance.HoldCoins(this, goods.CoinsValue);
}
