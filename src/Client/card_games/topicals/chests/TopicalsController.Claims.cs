using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.topicals.models;
using common;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;

namespace cardGames;

// Opens chests and collects the prizes on the bar of hearts. Only a whole answer changes the event.
public partial class TopicalsController
{
    /// <summary>The completion of a chest's claim.</summary>
    /// <param name="goods">Null after a failure.</param>
    /// <param name="coinBalance">The player's balance, in any case.</param>
    public delegate void ChestClaimed(bool success, IMSGoodsList? goods, long coinBalance);

    private sealed record Claim(IMSGoodsList Goods, CoinBalance Balance);

    /// <summary>Raised with the prize of a checkpoint.</summary>
    public event Action<IMSGoodsList>? ProgressCollected;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    /// <summary>Opens the current chest. The event has the next one before the completion runs.</summary>
    public void ClaimTopicalReward(ChestClaimed onComplete)
    {
        if (GetActiveTopical() is not { } topical || topical.TopicalPoints < topical.CurrentStageThreshold)
        {
            LoggerController.Error("Cannot claim lootbox - not enough points");
            onComplete(false, null, Coins);
            return;
        }
        CommManagerJava.Instance.ClaimTopicalRewards(0, (success, answer, reason) =>
        {
            if (Answers.TryRead(success, () => ReadChest(answer, topical), out var claim))
            {
                LoggerController.Write("claimed topical chest - " + answer?.ToJsonString());
                claim.Goods.GiveToPlayer(claim.Balance);
                onComplete(true, claim.Goods, Coins);
                return;
            }
            LoggerController.Error(success ? "Got empty response for opening chest" : "Failed to claim prize");
            CardGamesPopupManager.Instance.ShowClaimFailure(reason);
            onComplete(false, null, Coins);
        });
    }

    /// <summary>Collects the prize of a checkpoint on the bar of hearts.</summary>
    /// <param name="onComplete">Hears whether it was paid.</param>
    public void ClaimProgressBarReward(int id, Action<bool>? onComplete = null)
    {
        var topical = GetActiveTopical();
        CommManagerJava.Instance.ClaimTopicalProgressBarRewards(id, (success, answer, reason) =>
        {
            if (Answers.TryRead(success, () => ReadCheckpoint(answer, topical), out var claim))
            {
                claim.Goods.GiveToPlayer(claim.Balance);
                onComplete?.Invoke(true);
                Host.Raise(ProgressCollected, claim.Goods);
                return;
            }
            LoggerController.Error("Failed to claim prize");
            isCollectAnimationOver = true;
            CardGamesPopupManager.Instance.ShowClaimFailure(reason);
            onComplete?.Invoke(false);
        });
    }

    private static Claim ReadChest(JsonNode? answer, Topical topical)
    {
        var claim = ReadClaim(answer, "sPs");
        CardGamesCommManager.Parser.ParseTopicalProgressData(answer, topical);
        return claim;
    }

    /// <param name="topical">Null if the event has ended in the meantime; its prize still counts.</param>
    private static Claim ReadCheckpoint(JsonNode? answer, Topical? topical)
    {
        var claim = ReadClaim(answer, "gLt");
        if (topical != null)
            CardGamesCommManager.Parser.ParseTopicalCheckpointOnly(answer, topical);
        return claim;
    }

    private static Claim ReadClaim(JsonNode? answer, string goods)
    {
        if (!answer.Has(goods) || !answer.Has("cBe"))
            throw new InvalidDataException($"The answer to a claim lacks '{goods}' or 'cBe'.");
        return new(CardGamesCommManager.Parser.ParseGoodsList(answer.Array(goods)), CoinBalance.In(answer));
    }
}
