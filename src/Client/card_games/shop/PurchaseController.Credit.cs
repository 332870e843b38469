using System.Collections;
using cardGames;
using cardGames.comm;
using common.comm;
using common.ims;
using Engine;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace common.controllers.purchase;

// From a completed payment to its goods. Only the server adds coins; the client takes the balance that it is told.
public abstract partial class PurchaseController
{
    /// <summary>After so long without the credit, the player is told that the payment is late.</summary>
    private const double SecondsUntilLate = 10;

    /// <summary>What the server has said to a receipt in the end.</summary>
    protected enum CreditEnd
    {
        /// <summary>The goods are with the player, by this answer or by a login.</summary>
        Credited,
        Refused,

        /// <summary>Another player has logged in. The payment waits for the one who made it.</summary>
        PayerHasLeft,
    }

    /// <summary>False during a login, a change of scene and a search for an opponent.</summary>
    internal static bool CanShowResults => CommManager.Instance.LoginToken != RestClient.INVALID_LOGIN_TOKEN
        && !LobbyController.Instance.IsLoggingIn && !AsyncSceneLoader.Instance.IsLoading && !PopupManager.Instance.IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>();

    /// <summary>Asks the server for the goods until it answers, and delivers them.</summary>
    /// <param name="attempt">Null for a restored payment.</param>
    /// <param name="ended">Runs once: after the outcome of a success and before the messages hear of it. A refusal's outcome is left to it.</param>
    protected void Credit(PaidPurchase paid, Attempt? attempt, Action<CreditEnd> ended) => Run(AskForCredit(paid, attempt, ended));

    private IEnumerator AskForCredit(PaidPurchase paid, Attempt? attempt, Action<CreditEnd> ended)
    {
        var payer = PlayerId;
        // The sign that came with the press has gone, if the player took his time to pay.
        if (attempt is { HasEnded: false })
            PopupManager.Instance.ShowWaitingIndication(CashierController.Instance, true, (float)SecondsUntilLate);
        var lateNotice = Delay(SecondsUntilLate, () => ReportLate(attempt), Clock.Real);
        CreditEnd? end = null;
        for (var failures = 0; end == null; failures++)
        {
            if (failures > 0)
            {
                ReportLate(attempt);
                yield return Wait.Seconds(GrowingPause.After(failures), Clock.Real);
            }
            if (!CanShowResults)
                yield return Wait.Until(() => CanShowResults);
            if (PlayerId != payer)
            {
                Finish(CreditEnd.PayerHasLeft);
                break;
            }
            var isAnswered = false;
            m_purchaseServer.ValidatePurchase(paid, answer =>
            {
                isAnswered = true;
                // Of a request that a login has ended only the server knows whether it has brought the goods, so it is asked again.
                if (this.IsAlive())
                    Take(answer);
            });
            yield return Wait.Until(() => isAnswered);
        }

        // This runs within the answer's own callback, so that no later answer's balance can come before this one.
        void Take(CreditAnswer answer)
        {
            if (answer is CreditAnswer.Credited credit)
                Deliver(credit, attempt, confirm: () => Finish(CreditEnd.Credited));
            else if (answer is CreditAnswer.CreditedEarlier earlier)
            {
                Finish(CreditEnd.Credited);
                // Without an attempt it may be a payment of an earlier run, in which the player has seen the result.
                if (attempt != null && !earlier.Goods.IsEmpty)
                    CashierController.Instance.ShowEarlierCredit(earlier.Goods);
            }
            else if (answer is CreditAnswer.Refused)
                Finish(CreditEnd.Refused);
        }

        void Finish(CreditEnd how)
        {
            end = how;
            lateNotice.Cancel();
            ended(how);
            ReportLate(attempt);
        }
    }

    private void Deliver(CreditAnswer.Credited credit, Attempt? attempt, Action confirm)
    {
        var isRecovery = attempt is not { HasEnded: false };
        attempt?.HasEnded = true;
        Host.Guard(() => IMSController.Instance.ParseIMSData(credit.Messages, fireChangeEvent: true), this, "the messages of a purchase");
        Host.Raise(OnPurchaseCompletedCallback, new(credit.PackageId) { Result = credit.Result, Recovery = isRecovery });
        confirm();
        if (credit.PriceUsd != "")
            TrackingManager.Instance.TrackPurchase(credit.PriceUsd);
        UpdatePurchaser(credit.Result.Cashier);
        // Before the prizes of missions, which wait behind the result.
        CashierController.Instance.ShowResults();
        if (credit.Missions is { } missions)
        {
            CardGamesNotificator.Instance.SetUserMissionTags();
            CardGamesCommManager.Instance.RaiseMissionUpdatedFromPurchase(missions);
        }
    }
}
