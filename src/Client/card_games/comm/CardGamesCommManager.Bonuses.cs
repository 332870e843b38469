using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using cardGames.models;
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
public sealed record BonusClaim(
    Bonus.BonusTypes Type, int SubType = 0, string? Token = null, int NumOfFriends = 0, IReadOnlyList<string>? SenderIds = null,
    int LeaderboardRank = 0, bool IsRedeem = false, string? ImsMetadata = null, string ReferralToken = "");

public abstract partial class CardGamesCommManager
{
    /// <summary>A claim that gets lost is not sent again: the bonus is still there at the next login.</summary>
    public void ClaimBonus(BonusClaim claim, PrizeClaimCompleted? onComplete)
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
        SendSigned("claimBonus", body, (success, answer) => Complete(onComplete, success, answer, () =>
        {
            var awarded = BonusModelParser.ParseBonusAwarded(answer.Member("bAd"));
            TakeOffers(answer);
            return awarded;
        }));
    }

    /// <summary>Claims what a message gives away.</summary>
    public void ClaimIMSBonus(IMSActionValue actionValue, string imsMetaData, PrizeClaimCompleted? onComplete) =>
        SendSigned("claimDynamicBonus", new() { ["aVe"] = IMSModelParser.SerializeActionValue(actionValue), ["mDa"] = imsMetaData }, (success, answer) => Complete(onComplete, success, answer, () =>
        {
            var goods = Parser.ParseGoodsList(answer.Array("rGs"));
            if (goods.Packs.Count > 0)
                CardGamesCollectiblesController.Instance.NewPacksAdded(goods.Packs.Sum(pack => pack.quantity));
            if (goods.Decks.FirstOrDefault() is { } deck)
                DeckController.Instance.NewDeckAwarded(deck, showAwardPopupImmediatly: false);
            TakeOffers(answer);
            return new() { GoodsList = goods };
        }));

    public void BuyItem(JsonNode itemData, string imsMetaData, BuyItemCompleted? onCompleted) =>
        SendSigned("buyItem", new() { ["iDa"] = itemData.DeepClone(), ["mDa"] = imsMetaData }, (success, answer) =>
            onCompleted?.Invoke(success, success ? answer.Text("iId") : "0", success ? answer.Long("cBe") : 0));

    private static void Complete(PrizeClaimCompleted? onComplete, bool success, JsonNode? answer, Func<BonusAwarded> read)
    {
        if (success)
        {
            var awarded = read();
            onComplete?.Invoke(true, answer.Long("cBe"), awarded);
        }
        else
        {
            onComplete?.Invoke(false, 0, null);
        }
    }

    /// <summary>After a claim the player may see other messages and another shop.</summary>
    private void TakeOffers(JsonNode? answer)
    {
        var messages = answer.Object("ims");
        var cashier = Parser.ParseCashier(messages.Member("bPe"));
        LoggerController.Write("IMS JSON CLAIM BONUS: " + messages.ToJsonString());
        IMSController.Instance.ParseIMSData(messages, fireChangeEvent: true);
        ModelManager.Instance.SetCashier(cashier);
        if (cashier != null)
            PurchaseController.Instance.UpdatePurchaser(cashier);
    }
}
