using System.Text.Json.Nodes;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

// Entry fees, revives, and the offer for a player who lacks gems.
public sealed partial class MiniGamesController
{
    private const string REST_COMMAND_GET_IMS_EVENT = "ims";

    public void SendStartPayment()
    {
        if (Model.Plan == PlanType.Ticket)
            SendTicketPlanPayment();
        else if (Model.Plan == PlanType.Lobby)
            SendLobbyPlanPayment();
    }

    /// <summary>Gems are asked for only to cut the rest short.</summary>
    public void SendLobbyPlanPayment()
    {
        if (Model.IsInCoolDown())
            SendPayWithSecondaryCurrency();
        else
            SendPayWithMainCurrency();
    }

    public void SendTicketPlanPayment()
    {
        if (Model.MainCurrency.isSufficientBalance)
            SendPayWithMainCurrency();
        else
            SendPayWithSecondaryCurrency();
    }

    public void SendPayWithMainCurrency() => SendUserAction(Model.Plan, UserAction.PAY_WITH_TICKETS);

    public void SendPayWithSecondaryCurrency() => SpendGems(Model.SecondaryItemCurrency.entryFeeThreshold, UserAction.PAY_WITH_GEMS);

    /// <summary>Without a revive left the cost is -1, and the server answers the request.</summary>
    public void SendRevive(MiniGameModel model) => SpendGems(model.GetRevivalCost(), UserAction.REVIVE);

    /// <summary>Asks the server for its offer to a player who lacks gems.</summary>
    public void CreateInsufficientFundsIMSPopup()
    {
        var isEntry = Model.State is MINIGAME_STATE_PENDING or MINIGAME_STATE_COOLDOWN;
        var needed = isEntry ? Model.SecondaryItemCurrency.entryFeeThreshold : Model.GetRevivalCost();
        SendDynamicIMSTrigger(TRIGGER_INSUFFICIENT_GEMS_BALANCE, coinBalance: 0, GeneralGameAdapter.GetUserData().Level, consecutiveWins: 0, consecutiveLosses: 0,
            gamesPlayed: 0, needed - Model.SecondaryItemCurrency.balance, deleteAfterTriggering: true);
    }

    public async void SendDynamicIMSTrigger(
        string eventID, long coinBalance, int userLv, int consecutiveWins, int consecutiveLosses, int gamesPlayed, long missingGems, bool deleteAfterTriggering)
    {
        if (restClient == null)
            throw new InvalidOperationException("Login server rest client was not initialized.");
        var body = new JsonObject
        {
            ["eId"] = eventID,
            ["cBe"] = coinBalance,
            ["lel"] = userLv,
            ["wIRs"] = consecutiveWins,
            ["lIRs"] = consecutiveLosses,
            ["nGSn"] = gamesPlayed,
            ["mSRv"] = missingGems.ToString(),
        };
        var screen = MiniGamePopupRef;
        var response = await restClient.SendRequest(REST_COMMAND_GET_IMS_EVENT, body, signRequest: true);
        // The player has left the game, and may be at a table by now.
        if (screen != MiniGamePopupRef)
            return;
        // The button has been pressed for nothing then, and works again soon.
        if ((response?.JsonNode as JsonObject)?["ims"] is not JsonObject messages)
        {
            PopupGameAdapter.ShowMessagePopup(FailureMessage);
            return;
        }
        ImsGameAdapter.AddIMSEvent(messages);
        SendIMSTrigger(TRIGGER_INSUFFICIENT_GEMS_BALANCE, deleteAfterTriggering);
    }

    public void SendIMSTrigger(string eventID, bool deleteAfterTriggering) => ImsGameAdapter.TriggerIMSEvent(eventID, deleteAfterTriggering);

    private void SpendGems(long cost, UserAction action)
    {
        if (Model.SecondaryItemCurrency.balance < cost)
            CreateInsufficientFundsIMSPopup();
        else
            SendUserAction(Model.Plan, action);
    }
}
