/*
 * Declares two zone messages whose own InitPopup overload takes a cashier controller, and an event
 * for the raffle's prize.
 */
using common.controllers;
using common.ims.model;
using common.models;
using Engine;

namespace common.ims.views;

public class IMSMGAPPopup : IMSPopup
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user, ICashierController iCashierController) => NotBuilt.Yet();
}

public class RafflePOPopup : IMSPopup
{
    /// <summary>Raised with the coins that the raffle has drawn.</summary>
    public event Action<long>? OnPrizeAwarded;

    public Node? CometTriggerStartPoint { get; set; }

    public void InitPopup(IMSInteractionZone iZone, CommonUser? user, ICashierController iCashierController) => NotBuilt.Yet();

    /// <summary>
    /// C# lets only the declaring class raise an event, so subclasses announce the prize through
    /// this method.
    /// </summary>
    protected void RaisePrizeAwarded(long amount) => Host.Raise(OnPrizeAwarded, amount);
}
