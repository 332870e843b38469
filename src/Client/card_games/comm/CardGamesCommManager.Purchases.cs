/*
 * Sends the receipt of a paid purchase to the server and sorts the outcome into credited, credited
 * earlier, refused or unknown. ValidatePurchase makes a single try; OnPurchaseResponse then lets
 * ReadCredit read a success and judges everything else itself. Nothing is stored here: the caller
 * acts on the CreditAnswer.
 */
using System.Text.Json.Nodes;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.models;
using common.utils;

namespace cardGames.comm;

public abstract partial class CardGamesCommManager
{
    public override void ValidatePurchase(PaidPurchase paid, Action<CreditAnswer> onComplete)
    {
        var tracking = paid.TrackingData;
        var body = new JsonObject
        {
            ["rct"] = paid.Receipt,
            ["tId"] = paid.TransactionId,
            ["pId"] = paid.PackageId,
            ["iId"] = paid.InvoiceId ?? "",
            ["mDa"] = tracking.imsMetaData ?? "",
            ["oMDa"] = tracking.imsOriginMetaData ?? "",
            ["aVe"] = IMSModelParser.SerializeActionValue(tracking.imsActionValue),
            ["pIx"] = tracking.popupIndex,
            ["cMDa"] = tracking.clientMetaData ?? "",
        };
        m_client.SendRequest(new("validatePurchase", body, SignRequest: true)
        {
            Tries = Tries.Once,
            Ended = (success, answer, _) => onComplete(OnPurchaseResponse(success, answer)),
            IsBodyPrivate = true,
            HasNumber = true,
        });
    }

    private static CreditAnswer OnPurchaseResponse(bool success, JsonNode? answer)
    {
        if (Answers.TryRead(success, () => ReadCredit(answer), out var credit))
            return credit;
        // Maintenance and a login elsewhere say nothing about the receipt.
        var isRefused = answer.Text("sts") == "F" && !RestErrors.ConcernsSession(RestEnvelope.ErrorNumber(answer));
        // Refused needs both a status of "F" and an error that does not concern the session. The
        // rest is Unknown, such as no answer at all or an "F" caused by maintenance.
        return isRefused ? new CreditAnswer.Refused() : new CreditAnswer.Unknown();
    }

    private static CreditAnswer ReadCredit(JsonNode? answer)
    {
        var goods = Parser.ParseGoodsList(answer.Array("gLt"));
        // Comes before the check of the balance, because a purchase credited earlier is accepted
        // without one.
        if (answer.Flag("aCd"))
            return new CreditAnswer.CreditedEarlier(goods);
        if (!answer.Has("cBe"))
            throw new FormatException("The credit of a purchase comes without a balance ('cBe').");
        var messages = answer.ObjectOrNull("ims");
        // An absent, empty or otherwise shaped 'chs' means that the purchase moved no missions,
        // and null is passed on.
        var missions = answer.Member("chs") is JsonArray { Count: > 0 } or JsonObject { Count: > 0 } ? Parser.ParseMissionUpdate(answer.Member("chs")) : null;
        var result = new PurchaseResult(CoinBalance.In(answer), goods, Parser.ParseCashier(messages.Member("bPe")));
        return new CreditAnswer.Credited(answer.Text("pId"), answer.Text("cot"), result, messages, missions);
    }
}
