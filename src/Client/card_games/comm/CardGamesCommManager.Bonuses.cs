using System.Text.Json.Nodes;
using common;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.ims.model;
using common.models;
using common.utils;

namespace cardGames.comm;

/// <summary>What belongs to the claim of a bonus, beside its kind.</summary>
/// <param name="SenderIds">The friends whose gifts are taken.</param>
/// <param name="Occasion">See <see cref="RequestSignature.Occasion"/>.</param>
public sealed record BonusClaim(
    Bonus.BonusTypes Type, int SubType = 0, string? Token = null, int NumOfFriends = 0, IReadOnlyList<string>? SenderIds = null,
    int LeaderboardRank = 0, bool IsRedeem = false, string? ImsMetadata = null, string ReferralToken = "", string Occasion = "");

public abstract partial class CardGamesCommManager
{
    /// <summary>A claim that gets lost again and again is given up: a bonus that was not paid is still there at the next login.</summary>
    public void ClaimBonus(BonusClaim claim, PrizeClaimCompleted? onComplete, Action<NoAnswer>? unanswered = null)
    {
        var body = new JsonObject { ["bTe"] = (int)claim.Type, ["bSTe"] = claim.SubType, ["nFs"] = claim.NumOfFriends, ["iCe"] = claim.ReferralToken };
        if (claim.Token != null)
            body["bTn"] = claim.Token;
        body["eUD"] = new JsonObject { ["uRe"] = claim.LeaderboardRank };
        if (claim.SenderIds is { Count: > 0 } senders)
            body["sId"] = new JsonArray([.. senders.Select(id => JsonValue.Create(id))]);
        body["iRm"] = claim.IsRedeem.ToInt();
        if (claim.ImsMetadata != null)
            body["mDa"] = claim.ImsMetadata;
        SendClaim("claimBonus", body, (success, answer) =>
            CompleteWithOffers(onComplete, success, answer, () => BonusModelParser.ParseBonusAwarded(answer.Member("bAd"))), unanswered, claim.Occasion);
    }

    /// <summary>Claims what a message gives away.</summary>
    public void ClaimIMSBonus(IMSActionValue actionValue, string imsMetaData, PrizeClaimCompleted? onComplete, Action<NoAnswer>? unanswered = null, string occasion = "") =>
        SendClaim("claimDynamicBonus", new() { ["aVe"] = IMSModelParser.SerializeActionValue(actionValue), ["mDa"] = imsMetaData }, (success, answer) =>
            CompleteWithOffers(onComplete, success, answer, () => new() { GoodsList = Parser.ParseGoodsList(answer.Array("rGs")) }), unanswered, occasion);

    public void BuyItem(JsonNode itemData, string imsMetaData, BuyItemCompleted? onCompleted) =>
        SendSigned("buyItem", new() { ["iDa"] = itemData.DeepClone(), ["mDa"] = imsMetaData }, (success, answer) =>
            onCompleted?.Invoke(success, success ? answer.Text("iId") : "0", success ? answer.Long("cBe") : 0));

    /// <param name="unanswered">Runs in place of the completion if no answer has come. The prize may be paid, and another claim of it tells.</param>
    private void SendClaim(string command, JsonObject body, ResponseDelegate completed, Action<NoAnswer>? unanswered = null, string occasion = "")
    {
        m_client.SendRequest(new(command, body, SignRequest: true) { Tries = Tries.AsClaim, Ended = End, Occasion = occasion });

        void End(bool success, JsonNode? answer, NoAnswer? reason)
        {
            if (reason is { } why && unanswered != null)
                unanswered(why);
            else
                completed(success, answer);
        }
    }

    private static void Complete(PrizeClaimCompleted? onComplete, bool success, JsonNode? answer, Func<BonusAwarded> read)
    {
        var isRead = Answers.TryRead(success, read, out var awarded);
        onComplete?.Invoke(isRead, isRead ? CoinBalance.In(answer) : 0, awarded);
    }

    /// <summary>After the claim of a bonus the player may see other messages and another shop.</summary>
    private static void CompleteWithOffers(PrizeClaimCompleted? onComplete, bool success, JsonNode? answer, Func<BonusAwarded> read)
    {
        if (!Answers.TryRead(success, () => (Awarded: read(), Cashier: Parser.ParseCashier(answer.Object("ims").Member("bPe"))), out var claimed))
        {
            onComplete?.Invoke(false, 0, null);
            return;
        }
        TakeOffers(answer.Object("ims"), claimed.Cashier);
        onComplete?.Invoke(true, CoinBalance.In(answer), claimed.Awarded);
    }

    private static void TakeOffers(JsonObject messages, Cashier? cashier)
    {
        LoggerController.Write("IMS JSON CLAIM BONUS: " + messages.ToJsonString());
        IMSController.Instance.ParseIMSData(messages, fireChangeEvent: true);
        PurchaseController.Instance.UpdatePurchaser(cashier);
    }
}
